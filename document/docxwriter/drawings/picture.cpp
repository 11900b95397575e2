#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "graphics/pictures/PictureInfo.h"

namespace folioport::document {
namespace {

graphics::PictureFormat formatOf(RtfPicture::TypeCode type) {
    switch (type) {
        case RtfPicture::Png: return graphics::PictureFormat::png;
        case RtfPicture::Jpeg: return graphics::PictureFormat::jpeg;
        case RtfPicture::Gif: return graphics::PictureFormat::gif;
        case RtfPicture::Tiff: return graphics::PictureFormat::tiff;
        case RtfPicture::Emf: return graphics::PictureFormat::emf;
        case RtfPicture::Wmf:
        case RtfPicture::PlaceableWmf: return graphics::PictureFormat::wmf;
        case RtfPicture::None:  // such a picture isn't written
        case RtfPicture::Bmp: break;
    }
    return graphics::PictureFormat::bmp;
}

}  // namespace

std::string RenderToOOX(Part& part, const RtfPicture& picture) {
    if (!picture.IsValid()) return {};
    Package& package = part.package;
    const graphics::PictureFormat format = formatOf(picture.Type);
    const std::string name = package.media.add(picture.File, graphics::extensionOf(format));
    package.contentTypes.AddDefault(graphics::extensionOf(format), graphics::mediaTypeOf(format));
    return part.relationships.AddRelationship("image", name);
}

}  // namespace folioport::document
