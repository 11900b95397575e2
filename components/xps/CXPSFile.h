/*
 * Declares a component that first loads a file and then answers for its pages. The methods for a
 * single page test its number against the list of pages, which is empty before a load, and so
 * don't reach the pointers while these are null.
 */
#pragma once

#include <memory>
#include <vector>

#include "components/common/formats/FormatComponent.h"
#include "components/xps/package/Package.h"
#include "components/xps/package/listPages.h"
#include "graphics/drawing/WorkOfPages.h"
#include "interfaces/IXPSFile.h"

namespace folioport {

/// Unpacks an XPS file and is then the source of its pages, each of which is read when it is drawn.
class CXPSFile : public common::FormatComponent, public virtual IXPSFile, public virtual IKwOfficePages {
public:
    HRESULT SetDocumentRenderer(const Ref<IKwDocumentRenderer>& renderer) override;

    std::int32_t PagesCount() const override { return static_cast<std::int32_t>(pages_.size()); }
    HRESULT GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) override;
    HRESULT DrawPage(std::int32_t page, IKwRenderer& renderer, std::stop_token stop) override;

private:
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;

    bool hasPage(std::int32_t page) const { return page >= 0 && page < PagesCount(); }
    void handPagesTo(IKwDocumentRenderer& renderer);

    // Held from SetDocumentRenderer until the next load takes it, so it serves one load.
    Ref<IKwDocumentRenderer> renderer_;
    std::unique_ptr<xps::Package> package_;
    std::vector<xps::Page> pages_;
    std::unique_ptr<graphics::WorkOfPages> workOfPages_;
    // Worked out by load() from the file's size and the number of pages.
    graphics::WorkOfPages::Allowance allowance_;
};

}  // namespace folioport
