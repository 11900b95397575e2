#include "components/dispatch/SelectedPages.h"

#include <numeric>

#include "components/common/requireSuccess.h"

namespace folioport::dispatch {

HRESULT SelectedPages::GetPageSize(std::int32_t page, PageSize& size) const {
    return isPage(page) ? pages_->GetPageSize(selection_[page], size) : E_INVALIDARG;
}

HRESULT SelectedPages::DrawPage(std::int32_t page, IKwRenderer& target, double dpiX, double dpiY,
                                std::stop_token stop) {
    if (!isPage(page)) return E_INVALIDARG;
    const HRESULT result = pages_->DrawPage(selection_[page], target, dpiX > 0 ? dpiX : dpi_, dpiY > 0 ? dpiY : dpi_,
                                            stop.stop_possible() ? stop : stop_);
    return result == S_OK && watermarks_ ? watermarks_->DrawWatermarks(target) : result;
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
        std::erase_if(wanted, [&](std::int32_t page) { return page < 0 || page >= count; });
    }
    return wanted;
}

}  // namespace folioport::dispatch
