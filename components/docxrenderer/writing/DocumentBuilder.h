#pragma once

#include <filesystem>
#include <memory>

#include "components/docxrenderer/PageContent.h"

namespace folioport::docxrenderer {

/// Makes a pivot folder of pages. All failures are thrown.
class DocumentBuilder {
public:
    /// The folder must exist.
    DocumentBuilder(const std::filesystem::path& folder, Mode mode);
    ~DocumentBuilder();

    void add(const DrawnPage& page, const PageContent& content);
    void finish();
};

}  // namespace folioport::docxrenderer
