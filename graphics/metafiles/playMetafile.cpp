/*
 * Picks the EMF or WMF reader by the format found in the bytes and turns its DamagedRecord into
 * false or an empty size. Other formats get the same answer before a reader is called, so a caller
 * need not sort its pictures first. Exceptions of other kinds pass through to the caller.
 */
#include "graphics/metafiles/playMetafile.h"

#include "graphics/metafiles/emf.h"
#include "graphics/metafiles/records/Record.h"
#include "graphics/metafiles/wmf.h"
#include "graphics/pictures/PictureInfo.h"

namespace folioport::graphics {

bool playMetafile(std::string_view bytes, IKwRenderer& renderer, const Box& box) {
    const auto format = pictureFormat(bytes);
    if (format != PictureFormat::emf && format != PictureFormat::wmf) return false;
    try {
        (format == PictureFormat::emf ? metafiles::playEmf : metafiles::playWmf)(bytes, renderer, box);
        return true;
    } catch (const metafiles::DamagedRecord&) {
        return false;
    }
}

std::optional<Point> metafileSize(std::string_view bytes) {
    const auto format = pictureFormat(bytes);
    if (format != PictureFormat::emf && format != PictureFormat::wmf) return std::nullopt;
    try {
        return format == PictureFormat::emf ? metafiles::emfSize(bytes) : metafiles::wmfSize(bytes);
    } catch (const metafiles::DamagedRecord&) {
        return std::nullopt;
    }
}

}  // namespace folioport::graphics
