#include "document/docxreader/drawings/OOXObjectReader.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/drawings/drawingml/OOXDrawingReader.h"
#include "document/docxreader/drawings/shapes.h"
#include "document/docxreader/drawings/vml/OOXVmlShapeReader.h"
#include "document/docxreader/elements.h"
#include "document/model/drawings/shapeFields.h"
#include "platform/files/CompoundFile.h"
#include "platform/files/files.h"

namespace folioport::document {
namespace {

// The object without its picture; null when there is no data in the form of a compound file.
std::unique_ptr<RtfOle> readObject(const OOXReaderParameter& parameter, pugi::xml_node node) {
    const pugi::xml_node element = node.child("o:OLEObject");
    const auto part = parameter.relationships.partById(valueOf(element, "r:id"));
    if (!part) return nullptr;
    const std::filesystem::path file = parameter.reading.package.fileOf(*part);
    constexpr std::size_t signatureSize = 8;
    if (!CompoundFile::isCompoundFile(readFileStart(file, signatureSize))) return nullptr;
    auto object = std::make_unique<RtfOle>();
    object->Kind = codeOf(objectKinds, valueOf(element, "Type"));
    object->ClassName = valueOf(element, "ProgID");
    object->Width = measure(valueOf(node, "w:dxaOrig"));
    object->Height = measure(valueOf(node, "w:dyaOrig"));
    object->Data = DataFile(file);
    return object;
}

}  // namespace

void OOXObjectReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node, RtfParagraph& paragraph) {
    std::vector<ShapeItem> shapes = OOXVmlShapeReader::parseAll(parameter, node);
    if (const pugi::xml_node drawing = node.child("w:drawing"))
        if (auto shape = OOXDrawingReader::Parse(parameter, drawing)) shapes.push_back(std::move(*shape));
    auto object = readObject(parameter, node);
    auto* preview = shapes.empty() ? nullptr : std::get_if<std::unique_ptr<RtfShape>>(&shapes.back());
    if (object && preview && (*preview)->Picture) {
        RtfShape& shape = **preview;
        shape.PictureHolder = true;
        if (!object->Width.has_value()) object->Width = shape.Right.value_or(0) - shape.Left.value_or(0);
        if (!object->Height.has_value()) object->Height = shape.Bottom.value_or(0) - shape.Top.value_or(0);
        object->Result = std::move(*preview);
        shapes.pop_back();
        paragraph.AddItem(std::move(object));
    }
    for (ShapeItem& shape : shapes) addShape(paragraph, std::move(shape));
}

}  // namespace folioport::document
