#include "components/image/loading/PicturePages.h"

namespace folioport::image {

std::vector<PageSize> PicturePages::sizes() const {
    std::vector<PageSize> sizes;
    for (const PicturePage& page : pages_) sizes.push_back(page.size);
    return sizes;
}

HRESULT PicturePages::GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) {
    if (!isPage(page)) return E_INVALIDARG;
    const PageSize& size = pages_[page].size;
    width = size.width;
    height = size.height;
    dpiX = size.dpiX;
    dpiY = size.dpiY;
    return S_OK;
}

HRESULT PicturePages::DrawPage(std::int32_t page, IKwRenderer& renderer, std::stop_token stop) {
    if (!isPage(page)) return E_INVALIDARG;
    if (stop.stop_requested()) return E_ABORT;
    const auto& [picture, orientation, size] = pages_[page];
    renderer.SetWidth(size.width);
    renderer.SetHeight(size.height);

    const double toRight = orientation.flipsX ? -1 : 1, left = orientation.flipsX ? size.width : 0;
    const double toBottom = orientation.flipsY ? -1 : 1, top = orientation.flipsY ? size.height : 0;
    if (orientation.transposes) {
        renderer.SetTransform(0, toBottom, toRight, 0, left, top);
        return renderer.DrawPicture(picture, 0, 0, size.height, size.width);
    }
    renderer.SetTransform(toRight, 0, 0, toBottom, left, top);
    return renderer.DrawPicture(picture, 0, 0, size.width, size.height);
}

}  // namespace folioport::image
