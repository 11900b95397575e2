#include "components/html/writer/pictures/paintMetafile.h"

#include <algorithm>
#include <cmath>

#include "components/common/createOrFail.h"
#include "components/common/makeWhite.h"
#include "graphics/drawing/geometry.h"
#include "graphics/pictures/Resolution.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "interfaces/IKwDocumentPainter.h"

namespace folioport::html::writer {

std::optional<std::string> paintMetafile(const std::filesystem::path& file, double width, double height) {
    constexpr double sharpness = 2, longestSide = 2400;
    const double scale = std::min(sharpness, longestSide / std::max(width, height));
    const auto pixels = [&](double length) { return std::max(1, static_cast<std::int32_t>(length * scale)); };
    const auto millimetres = [](double length) { return length / graphics::usualDpi * graphics::millimetresPerInch; };

    const auto frame = common::createOrFail<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    common::makeWhite(*frame, pixels(width), pixels(height));
    const auto painter = common::createOrFail<IKwDocumentPainter>("CKwDocumentPainter");
    common::requireSuccess(painter->SetTarget(frame, 0, 0, pixels(width), pixels(height)), *painter,
                           "a picture can't be painted");
    painter->NewPage();
    painter->SetWidth(millimetres(width));
    painter->SetHeight(millimetres(height));
    if (painter->DrawImageFromFile(file.string(), 0, 0, millimetres(width), millimetres(height)) != S_OK)
        return std::nullopt;

    const graphics::PixelView view{graphics::PixelView::bgra, pixels(width), pixels(height), frame->Buffer().data()};
    return graphics::encodePng(graphics::packPixels(view, graphics::narrowestFormat(view)));
}

}  // namespace folioport::html::writer
