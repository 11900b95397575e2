#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "graphics/pictures/Orientation.h"
#include "graphics/pictures/Resolution.h"

namespace folioport::graphics {

enum class PictureFormat { jpeg, png, gif, tiff, bmp, emf, wmf };

/// How a JPEG file is coded, for those who pass it on without decoding it.
struct JpegCoding {
    std::int32_t components = 0;
    std::int32_t bitsPerComponent = 0;
    bool isUsual = false;       // sequential or progressive, with Huffman codes: what every decoder knows
    bool isInScans = false;     // the first has only a part of the picture
    bool invertsInks = false;   // it has the marker APP14, with which CMYK is stored the other way round
    std::size_t firstScan = 0;  // where it begins; 0 in a file that ends before
};

/// What the header of a picture file tells, without decoding a pixel.
struct PictureInfo {
    PictureFormat format;
    std::int32_t width = 0;  // in pixels; 0 for emf and wmf
    std::int32_t height = 0;
    Resolution resolution;  // of jpeg, png and tiff; as the size, it is that of the stored pixels
    Orientation orientation;
    JpegCoding jpeg;
};

/// The first 16 bytes tell; nothing for any other kind of file. A placeable WMF counts, as does a plain one.
std::optional<PictureFormat> pictureFormat(std::string_view start);

/// Nothing for a file that is damaged before its size is known.
std::optional<PictureInfo> pictureInfo(std::string_view bytes);

/// The usual extension, without a dot, and the media type.
std::string_view extensionOf(PictureFormat format);
std::string_view mediaTypeOf(PictureFormat format);

}  // namespace folioport::graphics
