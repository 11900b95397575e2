/*
 * Finds out the kind of a picture file from its bytes and has the decoder for that kind fill one
 * FrameBuilder, whose finish() refuses a picture with missing rows. decodePixels() first tries the
 * direct way for a JPEG and, where that yields nothing, decodes the file into a frame and packs
 * it.
 */
#include "graphics/pictures/decodePicture.h"

#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/decoders/decoders.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "graphics/pictures/rarePictures.h"
#include "graphics/pictures/tiff/TiffDirectory.h"

namespace folioport::graphics {

Frame decodePicture(std::string_view bytes, WantedSize wanted, std::stop_token stop) {
    const auto format = pictureFormat(bytes);
    if (!format) throw pictureFailure("its kind is unknown");
    FrameBuilder frame(wanted, std::move(stop));
    switch (*format) {
        case PictureFormat::jpeg: decodeJpeg(bytes, frame); break;
        case PictureFormat::png: decodePng(bytes, frame); break;
        case PictureFormat::gif: rarePictures()->DecodeGif(bytes, frame); break;
        case PictureFormat::tiff: rarePictures()->DecodeTiff(bytes, TiffDirectory(bytes).position(), frame); break;
        case PictureFormat::bmp: decodeBmp(bytes, frame); break;
        case PictureFormat::emf:
        case PictureFormat::wmf: throw pictureFailure("metafiles have no pixels");
    }
    return frame.finish();
}

Picture decodePixels(std::string_view bytes, WantedSize wanted, const std::stop_token& stop) {
    auto plain = pictureFormat(bytes) == PictureFormat::jpeg ? decodePlainJpeg(bytes, wanted, stop) : std::nullopt;
    // The move takes the bytes only when narrowed(), which has read them by then, answers nothing.
    return plain ? narrowed(*plain).value_or(std::move(*plain)) : packPixels(decodePicture(bytes, wanted, stop), stop);
}

}  // namespace folioport::graphics
