#pragma once

#include <string>
#include <vector>

#include "interfaces/IKwPagedFile.h"
#include "tests/fakes/COfficeTxtFile.h"

namespace folioport {

/// A format whose files are scripts with a page a line, below one line of its own. With a command renderer it loads and
/// saves pages, without one the pivot folder. Of the pages that it hands over, "wide ..." is an A4 page on its side,
/// and "torn" can't be drawn.
class PagedFile : public COfficeTxtFile, public virtual IKwPagedFile, public IKwOfficePages {
public:
    Ref<IKwDocumentRenderer> CommandRenderer() const override { return renderer_; }
    HRESULT SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) override;

    std::int32_t PagesCount() const override { return static_cast<std::int32_t>(pages_.size()); }
    HRESULT GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) override;
    HRESULT DrawPage(std::int32_t page, IKwRenderer& renderer, std::stop_token stop) override;

protected:
    /// `handsOver`: the renderer gets all pages at the end of the load, with this object as their source; else each is
    /// recorded as it is read.
    PagedFile(std::string className, std::string firstLine, bool handsOver)
        : COfficeTxtFile(std::move(className)), firstLine_(std::move(firstLine)), handsOver_(handsOver) {}

    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;
    void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
              const common::Options& options) override;

private:
    std::string firstLine_;
    bool handsOver_;
    Ref<IKwDocumentRenderer> renderer_;
    std::vector<std::string> pages_;
};

}  // namespace folioport
