#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/package/partFiles.h"

namespace folioport::document {
namespace {

// "_1330071130" with the running number in place of its last digits.
std::string objectId(int number) {
    constexpr std::string_view pattern = "_1330071130";
    const std::string digits = std::to_string(number);
    return std::string(pattern.substr(0, pattern.size() - digits.size())) + digits;
}

}  // namespace

void appendObjectData(Part& part, const RtfOle& object, int shapeId) {
    Package& package = part.package;
    const int number = package.ids.next(IdGenerator::Object);
    const std::string name = "embeddings/oleObject" + std::to_string(number) + ".bin";
    makeFolder(package.word / "embeddings");
    storeFile(object.Data, package.word / name);
    package.contentTypes.AddDefault("bin", "application/vnd.openxmlformats-officedocument.oleObject");

    std::string& xml = part.xml;
    xml += "<o:OLEObject";
    appendAttribute(xml, "Type", object.Kind == RtfOle::Linked ? "Link" : "Embed");
    appendAttribute(xml, "ProgID", object.ClassName);
    appendAttribute(xml, "ShapeID", "_x0000_s" + std::to_string(shapeId));
    appendAttribute(xml, "DrawAspect", "Content");
    appendAttribute(xml, "ObjectID", objectId(number));
    appendAttribute(xml, "r:id", part.relationships.AddRelationship("oleObject", name));
    xml += "/>";
}

void RenderToOOX(Part& part, const RtfOle& object) {
    if (!object.IsValid()) {
        if (object.Result) RenderToOOX(part, *object.Result);
        return;
    }
    std::string& xml = part.xml;
    xml += "<w:r><w:object";
    appendAttribute(xml, "w:dxaOrig", *object.Width);
    appendAttribute(xml, "w:dyaOrig", *object.Height);
    xml += ">";
    std::optional<int> shapeId;
    if (object.Result) shapeId = RenderToOOX(part, *object.Result, ShapePlace::Object);
    if (!shapeId) {
        // An empty frame in the place of a picture.
        RtfShape frame;
        frame.ShapeType = RtfShape::PictureFrame;
        frame.HorizontalRelation = frame.VerticalRelation = RtfShape::CharacterOrLine;
        frame.Left = frame.Top = 0;
        frame.Right = *object.Width;
        frame.Bottom = *object.Height;
        shapeId = RenderToOOX(part, frame, ShapePlace::Object);
    }
    appendObjectData(part, object, *shapeId);
    xml += "</w:object></w:r>";
}

}  // namespace folioport::document
