#include "components/rtf/docxwriter/elements/RenderToOOX.h"
#include "components/rtf/docxwriter/package/Package.h"
#include "components/rtf/docxwriter/package/partFiles.h"

namespace folioport {
namespace {

struct MediaType {
    std::string_view extension;
    std::string_view name;
};

MediaType mediaTypeOf(RtfPicture::TypeCode type) {
    switch (type) {
        case RtfPicture::None: break;
        case RtfPicture::Png: return {"png", "image/png"};
        case RtfPicture::Jpeg: return {"jpg", "image/jpeg"};
        case RtfPicture::Emf: return {"emf", "image/x-emf"};
        case RtfPicture::Wmf:
        case RtfPicture::PlaceableWmf: return {"wmf", "image/x-wmf"};
        case RtfPicture::Bmp: return {"bmp", "image/bmp"};
    }
    return {};
}

}  // namespace

std::string RenderToOOX(Part& part, const RtfPicture& picture) {
    if (!picture.IsValid()) return {};
    Package& package = part.package;
    const MediaType type = mediaTypeOf(picture.Type);
    std::string name = "media/Image" + std::to_string(package.ids.next(IdGenerator::Picture)) + ".";
    name += type.extension;
    makeFolder(package.word / "media");
    storeFile(picture.File, package.word / name);
    package.contentTypes.AddDefault(type.extension, type.name);
    return part.relationships.AddRelationship("image", name);
}

}  // namespace folioport
