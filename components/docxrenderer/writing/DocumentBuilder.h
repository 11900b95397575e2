#pragma once

#include <filesystem>
#include <memory>

#include "components/docxrenderer/PageContent.h"
#include "document/model/properties/RtfInformation.h"

namespace folioport::docxrenderer {

/// Makes a pivot folder of pages. All failures are thrown.
class DocumentBuilder {
public:
    /// The folder must exist.
    static std::unique_ptr<DocumentBuilder> make(const std::filesystem::path& folder, Mode mode);
    virtual ~DocumentBuilder() = default;

    virtual void add(const DrawnPage& page, const PageContent& content) = 0;
    virtual void finish(const document::RtfInformation& information) = 0;
};

}  // namespace folioport::docxrenderer
