#include "components/image/saving/paintPage.h"

#include <algorithm>
#include <cmath>

#include "components/common/pageFailure.h"
#include "components/common/paintOnWhite.h"
#include "components/common/requireSuccess.h"
#include "graphics/drawing/geometry.h"
#include "graphics/pictures/pixels/packPixels.h"

namespace folioport::image {

namespace {

common::PageRaster rasterFor(const PageSize& size, const PixelLimits& limits) {
    constexpr double mostPixels = 100'000'000;
    constexpr double longestRow = 1'000'000;  // painting and encoding take several buffers of a row's length
    const bool isPicture = size.dpiX > 0 && size.dpiY > 0;
    const double dpiX = isPicture ? size.dpiX : graphics::usualDpi, dpiY = isPicture ? size.dpiY : graphics::usualDpi;
    const double width = std::max(1.0, std::round(size.width / graphics::millimetresPerInch * dpiX));
    const double height = std::max(1.0, std::round(size.height / graphics::millimetresPerInch * dpiY));
    if (!std::isfinite(width * height)) throw Failure(errorFileFormat, "it is too large");

    const double scale = std::min({1.0, std::sqrt(mostPixels / (width * height)),
                                   std::min<double>(limits.longestSide, longestRow) / std::max(width, height)});
    const auto scaled = [&](double length) { return std::max(1, static_cast<std::int32_t>(length * scale)); };
    return {scaled(width), scaled(height), {dpiX * scale, dpiY * scale}, isPicture && limits.widest == Picture::rgba};
}

}  // namespace

PaintedPage paintPage(IKwDocumentRenderer& pages, std::int32_t page, const PixelLimits& limits,
                      std::stop_token stop) try {
    PageSize size;
    common::requireSuccess(pages.GetPageSize(page, size), pages, "it has no size");
    const common::PageRaster raster = rasterFor(size, limits);
    auto room = std::make_unique<const RoomForPixels>(std::int64_t{raster.width} * raster.height, stop);
    const auto frame = common::paintOnWhite(pages, page, raster, stop);
    const graphics::PixelView view{graphics::PixelView::bgra, raster.width, raster.height, frame->Buffer().data()};
    const Picture::Format format = std::clamp(graphics::narrowestFormat(view), limits.narrowest, limits.widest);
    return {graphics::packPixels(view, format, stop), raster.resolution, std::move(room)};
} catch (const Failure& failure) {
    throw common::pageFailure(page, failure);
}

}  // namespace folioport::image
