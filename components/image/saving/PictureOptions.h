#pragma once

#include <filesystem>

#include "components/common/formats/Options.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/tiff/TiffWriter.h"
#include "interfaces/OfficeFileType.h"

namespace folioport::image {

/// What a save is asked for: "FileType", `<JPEGOptions quality="90"/>` and `<TIFFOptions compression="lzw"/>`, or
/// "none" or "fax".
struct PictureOptions {
    /// Without the code of one format, the target's extension decides, and else it is JPEG.
    PictureOptions(const common::Options& options, const std::filesystem::path& target);

    OfficeFileType type = fileType::unknown;
    int quality = graphics::usualJpegQuality;
    graphics::TiffCompression compression = graphics::TiffCompression::lzw;
};

}  // namespace folioport::image
