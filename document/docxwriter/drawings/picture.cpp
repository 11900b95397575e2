#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/package/partFiles.h"
#include "graphics/pictures/PictureInfo.h"

namespace folioport::document {
namespace {

graphics::PictureFormat formatOf(RtfPicture::TypeCode type) {
    switch (type) {
        case RtfPicture::Png: return graphics::PictureFormat::png;
        case RtfPicture::Jpeg: return graphics::PictureFormat::jpeg;
        case RtfPicture::Gif: return graphics::PictureFormat::gif;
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
    std::string name = "media/Image" + std::to_string(package.ids.next(IdGenerator::Picture)) + ".";
    name += graphics::extensionOf(format);
    makeFolder(package.word / "media");
    storeFile(picture.File, package.word / name);
    package.contentTypes.AddDefault(graphics::extensionOf(format), graphics::mediaTypeOf(format));
    return part.relationships.AddRelationship("image", name);
}

}  // namespace folioport::document
