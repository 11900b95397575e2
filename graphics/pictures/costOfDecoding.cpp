#include "graphics/pictures/costOfDecoding.h"

#include "graphics/pictures/JpegBounds.h"
#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/decoders/FrameBuilder.h"

namespace folioport::graphics {
namespace {

// For each pixel.
constexpr double usualCost = 4, costInTiff = 7, costInGif = 14, costInEmptyGif = 50;
constexpr double costOfKeptComponent = 12;  // a JPEG in scans is kept whole in memory
// A file with more pixels for each of its bytes is nearly empty.
constexpr double mostPixelsOfByteInGif = 500, mostPixelsOfByteInJpeg = 100;

}  // namespace

double costOfDecoding(std::string_view file) {
    const auto info = pictureInfo(file);
    if (!info) return 0;
    const double pixels = 1.0 * info->width * info->height, pixelsOfByte = pixels / file.size();
    if (info->format == PictureFormat::gif) {
        if (pixels > mostKeptPixels) return 0;
        return pixels * (pixelsOfByte > mostPixelsOfByteInGif ? costInEmptyGif : costInGif);
    }
    if (info->format == PictureFormat::tiff) return pixels * costInTiff;
    if (info->format != PictureFormat::jpeg) return pixels * usualCost;
    constexpr std::int64_t pixelsOfBlock = 64;
    const JpegBounds bounds(std::int64_t{info->width} * info->height / pixelsOfBlock);
    if (file.size() < bounds.leastSize()) return 0;
    const bool isEmptyInScans = info->jpeg.isInScans && pixelsOfByte > mostPixelsOfByteInJpeg;
    return pixels * (isEmptyInScans ? costOfKeptComponent * info->jpeg.components : usualCost);
}

}  // namespace folioport::graphics
