#include "components/epub/writing/RenderCoverPicture.h"

#include <algorithm>
#include <cmath>

#include "components/common/paintOnWhite.h"
#include "graphics/drawing/geometry.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "platform/object/Failure.h"

namespace folioport::epub {

namespace {

constexpr std::int32_t shownCoverHeight = 1186;
constexpr double longestCoverSide = 4096;  // in pixels

bool isLength(double millimetres) { return std::isfinite(millimetres) && millimetres > 0; }

std::int32_t coverPixels(double length) { return static_cast<std::int32_t>(std::clamp(length, 1.0, longestCoverSide)); }

std::string paintCover(IKwDocumentRenderer& pages, const PageSize& size, const std::stop_token& stop) {
    using graphics::millimetresPerInch;
    const double dpi =
        std::min(graphics::usualDpi, longestCoverSide * millimetresPerInch / std::max(size.width, size.height));
    const common::PageRaster raster{coverPixels(size.width * dpi / millimetresPerInch),
                                    coverPixels(size.height * dpi / millimetresPerInch),
                                    {dpi, dpi}};
    const auto frame = common::paintOnWhite(pages, 0, raster, stop);
    const graphics::PixelView pixels{graphics::PixelView::bgra, raster.width, raster.height, frame->Buffer().data()};
    return graphics::encodeJpeg(graphics::packPixels(pixels, Picture::rgb));
}

}  // namespace

std::optional<Cover> RenderCoverPicture(IKwDocumentRenderer& pages, const std::stop_token& stop) try {
    PageSize size;
    if (pages.GetPageSize(0, size) != S_OK || !isLength(size.width) || !isLength(size.height)) return std::nullopt;
    return Cover{paintCover(pages, size, stop), coverPixels(shownCoverHeight * size.width / size.height),
                 shownCoverHeight};
} catch (const Failure&) {
    return std::nullopt;
}

}  // namespace folioport::epub
