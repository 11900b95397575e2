#pragma once

#include "components/docxrenderer/writing/DocumentBuilder.h"
#include "components/docxrenderer/writing/Writers.h"

namespace folioport::docxrenderer {

/// Writes each page as a section that keeps its size and look; a band of columns is a further section on it.
class PagesBuilder final : public DocumentBuilder {
public:
    explicit PagesBuilder(const std::filesystem::path& folder);

    void add(const DrawnPage& page, const PageContent& content) override;
    void finish(const document::RtfInformation& information) override {
        writers_.document.Information = information;
        writers_.body.finish();
    }

private:
    Writers writers_;
};

}  // namespace folioport::docxrenderer
