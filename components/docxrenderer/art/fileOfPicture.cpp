/*
 * Gives a picture the form of a file that can stand by itself. An upright JPEG or PNG file without
 * a mask is handed back as the same object; anything else is decoded if it is a file, joined with
 * its mask, and encoded as PNG.
 */
#include "components/docxrenderer/art/fileOfPicture.h"

#include "components/docxrenderer/thresholds.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/decodePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/raster/images/PictureScaler.h"
#include "platform/memory/largeBuffers.h"
#include "platform/object/Failure.h"

namespace folioport::docxrenderer {
namespace {

/// A word processor would turn a picture by its orientation tag, which the page doesn't heed.
bool canKeepItsBytes(const Picture& picture) {
    // The mask is kept beside the bytes, so handing them on unchanged would lose it.
    if (picture.format != Picture::file || picture.mask) return false;
    const auto info = graphics::pictureInfo(picture.bytes);
    return info && info->orientation.isUpright() &&
           (info->format == graphics::PictureFormat::jpeg || info->format == graphics::PictureFormat::png);
}

/// As fine as the finer of the two, within a bound.
Picture withMaskAsAlpha(const Picture& colors, const Picture& mask) {
    // Scaling down to the coarser one would blur a sharp mask over a plain ground, or the other
    // way round.
    const Picture& finer = graphics::pixelCountOf(mask) > graphics::pixelCountOf(colors) ? mask : colors;
    const double mostPixels =
        std::clamp<double>(graphics::pixelCountOf(colors), threshold::mostPixelsForMask, threshold::mostPiecePixels);
    // If the bound comes to 1,000,000 pixels and the finer is 2000 by 2000, the scale is the root
    // of 1/4, or 0.5, and the result 1000 by 1000. It never exceeds 1, so nothing grows beyond the
    // finer one.
    const double scale = std::min(1.0, std::sqrt(mostPixels / graphics::pixelCountOf(finer)));
    // A very thin picture could shrink to no pixels at all, hence at least one.
    const auto scaled = [&](double length) { return std::max(1, static_cast<std::int32_t>(length * scale)); };
    Picture joined{Picture::rgba, scaled(finer.width), scaled(finer.height)};
    graphics::PictureScaler scaler(colors, &mask, {0, 1.0 * joined.width, 0, joined.width},
                                   {0, 1.0 * joined.height, 0, joined.height}, {});
    reserveLarge(joined.bytes, joined.rowSize() * joined.height);
    for (std::int32_t y = 0; y < joined.height; ++y)
        joined.bytes.append(reinterpret_cast<const char*>(scaler.row(y).data()), joined.rowSize());
    return joined;
}

std::string pngOf(const Picture& colors, const Picture* mask) {
    return mask ? graphics::encodePng(withMaskAsAlpha(colors, *mask)) : graphics::encodePng(colors);
}

}  // namespace

// The try spans the whole body, so a Failure in reading, scaling or encoding gives null; other
// exceptions pass through.
std::shared_ptr<const Picture> fileOfPicture(const std::shared_ptr<const Picture>& picture) try {
    if (canKeepItsBytes(*picture)) return picture;
    const Picture* mask = picture->mask.get();
    return graphics::pictureOfFile(
        picture->format == Picture::file ? pngOf(graphics::decodePixels(picture->bytes), mask) : pngOf(*picture, mask));
} catch (const Failure&) {
    return nullptr;
}

}  // namespace folioport::docxrenderer
