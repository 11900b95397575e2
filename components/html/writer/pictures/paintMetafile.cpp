#include "components/html/writer/pictures/paintMetafile.h"

#include <algorithm>
#include <cmath>

#include "components/common/paintOnWhite.h"
#include "graphics/drawing/geometry.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/pixels/packPixels.h"

namespace folioport::html::writer {

std::optional<std::string> paintMetafile(const std::filesystem::path& file, double width, double height) {
    constexpr double sharpness = 2, longestSide = 2400;
    const double scale = std::min(sharpness, longestSide / std::max(width, height));
    const auto pixels = [&](double length) { return std::max(1, static_cast<std::int32_t>(length * scale)); };
    const auto millimetres = [](double length) { return length / graphics::usualDpi * graphics::millimetresPerInch; };

    bool isDrawn = false;
    const auto frame = common::paintOnWhite(pixels(width), pixels(height), [&](IKwRenderer& painter) {
        painter.SetWidth(millimetres(width));
        painter.SetHeight(millimetres(height));
        isDrawn = painter.DrawImageFromFile(file.string(), 0, 0, painter.Width(), painter.Height()) == S_OK;
    });
    if (!isDrawn) return std::nullopt;

    const graphics::PixelView view{graphics::PixelView::bgra, pixels(width), pixels(height), frame->Buffer().data()};
    return graphics::encodePng(graphics::packPixels(view, graphics::narrowestFormat(view)));
}

}  // namespace folioport::html::writer
