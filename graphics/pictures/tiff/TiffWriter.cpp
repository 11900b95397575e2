/*
 * Leaves the work on TIFF files to the component behind rarePictures(). encodeTiffPage() needs no
 * file; a TiffWriter opens its target when it is made and then takes finished pages.
 */
#include "graphics/pictures/tiff/TiffWriter.h"

#include "graphics/pictures/rarePictures.h"

namespace folioport::graphics {

TiffPage encodeTiffPage(const Picture& picture, TiffCompression compression, Resolution resolution,
                        const std::stop_token& stop) {
    return rarePictures()->EncodeTiffPage(picture, compression, resolution, stop);
}

TiffWriter::TiffWriter(const TargetFile& target) : file_(rarePictures()->CreateTiff(target)) {}

void TiffWriter::add(const TiffPage& page) { file_->add(page); }

}  // namespace folioport::graphics
