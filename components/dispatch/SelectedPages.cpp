/*
 * Presents a chosen list of a recording's pages as if it were a recording of its own. A page
 * number is checked against the selection, turned into the wrapped renderer's number and passed
 * on. Watermarks go over a page once it is drawn: at once in DrawPage(), or later through a
 * MarkedPage that wraps the page's metafile.
 */
#include "components/dispatch/SelectedPages.h"

#include <numeric>

#include "components/common/ResultKeeper.h"
#include "components/common/requireSuccess.h"

namespace folioport::dispatch {

namespace {

/// A page by itself, with the watermarks over it.
class MarkedPage : public IKwOfficePages, public common::ResultKeeper {
public:
    MarkedPage(Ref<IKwOfficePages> page, Ref<IKwEffectPainter> watermarks)
        : page_(std::move(page)), watermarks_(std::move(watermarks)) {}

    std::int32_t PagesCount() const override { return page_->PagesCount(); }
    HRESULT GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) override {
        return page_->GetPageInfo(page, width, height, dpiX, dpiY);
    }
    HRESULT DrawPage(std::int32_t page, IKwRenderer& target, std::stop_token stop) override {
        return answer([&] {
            common::requireSuccess(page_->DrawPage(page, target, std::move(stop)), *page_, "the page can't be drawn");
            common::requireSuccess(watermarks_->DrawWatermarks(target), *watermarks_, "the watermarks can't be drawn");
        });
    }

private:
    const Ref<IKwOfficePages> page_;
    const Ref<IKwEffectPainter> watermarks_;
};

}  // namespace

HRESULT SelectedPages::GetPageSize(std::int32_t page, PageSize& size) const {
    // With a selection of {4, 7}, page 1 is page 7 of the wrapped renderer and page 2 gives
    // E_INVALIDARG.
    return isPage(page) ? pages_->GetPageSize(selection_[page], size) : E_INVALIDARG;
}

HRESULT SelectedPages::DrawPage(std::int32_t page, IKwRenderer& target, double dpiX, double dpiY,
                                std::stop_token stop) {
    if (!isPage(page)) return E_INVALIDARG;
    // Each axis falls back by itself to the view's resolution; if that is 0 too, the 0 goes on to
    // the wrapped renderer.
    const HRESULT result =
        pages_->DrawPage(selection_[page], target, dpiX > 0 ? dpiX : dpi_, dpiY > 0 ? dpiY : dpi_, std::move(stop));
    // Any result other than S_OK goes back as it is, and no watermarks are drawn.
    return result == S_OK && watermarks_ ? watermarks_->DrawWatermarks(target) : result;
}

HRESULT SelectedPages::GetMetafile(std::int32_t page, Ref<IKwOfficePages>& metafile) const {
    // Emptied before the check, so that a refused number doesn't leave the caller with an earlier
    // metafile.
    metafile = {};
    if (!isPage(page)) return E_INVALIDARG;
    const HRESULT result = pages_->GetMetafile(selection_[page], metafile);
    if (result == S_OK && watermarks_) metafile = make<MarkedPage>(metafile, watermarks_);
    return result;
}

std::string SelectedPages::LastError() const {
    return common::reasonOf(*pages_, watermarks_ ? common::reasonOf(*watermarks_, "") : "");
}

std::vector<std::int32_t> selectPages(const IKwDocumentRenderer& pages, std::vector<std::int32_t> wanted) {
    const std::int32_t count = pages.PagesCount();
    if (wanted.empty()) {
        wanted.resize(count);
        std::iota(wanted.begin(), wanted.end(), 0);
    } else {
        // Order and duplicates stay: of 5 pages, {3, 9, 3, -1} leaves {3, 3}. If no number is
        // left, the result is empty and doesn't mean all pages.
        std::erase_if(wanted, [&](std::int32_t page) { return page < 0 || page >= count; });
    }
    return wanted;
}

}  // namespace folioport::dispatch
