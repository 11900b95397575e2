#include "graphics/pictures/decodePicture.h"

#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/decoders/decoders.h"

namespace folioport::graphics {

Frame decodePicture(std::string_view bytes, WantedSize wanted, std::stop_token stop) {
    const auto format = pictureFormat(bytes);
    if (!format) throw pictureFailure("its kind is unknown");
    FrameBuilder frame(wanted, std::move(stop));
    switch (*format) {
        case PictureFormat::jpeg: decodeJpeg(bytes, frame); break;
        case PictureFormat::png: decodePng(bytes, frame); break;
        case PictureFormat::gif: decodeGif(bytes, frame); break;
        case PictureFormat::tiff: decodeTiff(bytes, frame); break;
        case PictureFormat::bmp: decodeBmp(bytes, frame); break;
        case PictureFormat::emf:
        case PictureFormat::wmf: throw pictureFailure("metafiles have no pixels");
    }
    return frame.finish();
}

}  // namespace folioport::graphics
