#pragma once

#include <filesystem>
#include <string>

#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/tiff/TiffWriter.h"
#include "interfaces/OfficeFileType.h"

namespace folioport::image {

/// What a save is asked for: "FileType", `<JPEGOptions quality="90"/>` and `<TIFFOptions compression="lzw"/>`, or
/// "none" or "fax".
struct PictureOptions {
    /// Without the code of one format, the target's extension decides, and else it is JPEG.
    PictureOptions(const std::string& xml, const std::filesystem::path& target);

    OfficeFileType type = fileType::unknown;
    int quality = graphics::usualJpegQuality;
    graphics::TiffCompression compression = graphics::TiffCompression::lzw;
};

}  // namespace folioport::image
