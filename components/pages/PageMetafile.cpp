#include "components/pages/PageMetafile.h"

#include "platform/object/Failure.h"

namespace folioport::pages {

namespace {

void requireFirst(std::int32_t page) {
    if (page != 0) throw Failure(E_INVALIDARG, "there is no such page");
}

}  // namespace

HRESULT PageMetafile::GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) {
    return answer([&] {
        requireFirst(page);
        const PageSize& size = page_.size;
        width = size.width;
        height = size.height;
        dpiX = size.dpiX > 0 ? size.dpiX : dpiX_;
        dpiY = size.dpiY > 0 ? size.dpiY : dpiY_;
    });
}

HRESULT PageMetafile::DrawPage(std::int32_t page, IKwRenderer& target, std::stop_token stop) {
    return answer([&] {
        requireFirst(page);
        page_.draw(target, dpiX_, dpiY_, stop);
    });
}

}  // namespace folioport::pages
