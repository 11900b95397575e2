#include "graphics/pictures/encodeUpright.h"

#include "graphics/pictures/pixels/turnUpright.h"

namespace folioport::graphics {

std::string encodeUpright(const Picture& pixels, const PictureInfo& info, Resolution resolution,
                          const std::stop_token& stop) {
    constexpr int qualityOfCopy = 95;
    const Picture turned = turnUpright(pixels, info.orientation);
    const bool isJpeg = info.format == PictureFormat::jpeg && turned.format != Picture::bilevel;
    return isJpeg ? encodeJpeg(turned, qualityOfCopy, resolution, stop) : encodePng(turned, resolution, stop);
}

}  // namespace folioport::graphics
