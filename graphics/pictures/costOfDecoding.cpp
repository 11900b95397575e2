#include "graphics/pictures/costOfDecoding.h"

#include "graphics/pictures/JpegBounds.h"
#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/decoders/FrameBuilder.h"

namespace folioport::graphics {

double costOfDecoding(std::string_view file) {
    const auto info = pictureInfo(file);
    if (!info) return 0;
    const double pixels = 1.0 * info->width * info->height, pixelsOfByte = pixels / file.size();
    if (info->format == PictureFormat::gif)
        return pixels > mostKeptPixels ? 0 : pixels * (pixelsOfByte > 500 ? 50 : 14);
    if (info->format == PictureFormat::tiff) return pixels * 7;
    if (info->format != PictureFormat::jpeg) return pixels * 4;
    constexpr std::int64_t pixelsOfBlock = 64;
    const JpegBounds bounds(std::int64_t{info->width} * info->height / pixelsOfBlock);
    if (file.size() < bounds.leastSize()) return 0;
    // One in scans is kept whole in memory.
    return pixels * (info->jpeg.isInScans && pixelsOfByte > 100 ? 12 * info->jpeg.components : 4);
}

}  // namespace folioport::graphics
