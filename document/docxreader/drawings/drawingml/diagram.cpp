#include "document/docxreader/drawings/drawingml/diagram.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/drawings/drawingml/drawnShape.h"
#include "document/docxreader/drawings/shapes.h"

namespace folioport::document {
namespace {

graphics::Box boxOfTransform(pugi::xml_node transform) {
    const auto number = [&](const char* element, const char* attribute) -> double {
        return leadingNumber(valueOf(transform.child(element), attribute));
    };
    return {number("a:off", "x"), number("a:off", "y"), number("a:ext", "cx"), number("a:ext", "cy")};
}

// The text has a box of its own in the diagram, and a rotation beyond that of its shape.
void readTextPlace(pugi::xml_node text, pugi::xml_node transform, RtfShape& shape) {
    const graphics::Box whole = boxOfTransform(transform);
    graphics::Box area = boxOfTransform(text);
    const auto toShares = graphics::Matrix::onto(whole).inverse();
    if (area.isEmpty() || !toShares) return;
    const graphics::Matrix unturn =
        graphics::Matrix::rotation(-degreesOf(transform, "rot") * graphics::radiansPerDegree)
            .then(graphics::Matrix::scaling(shape.FlipHorizontal.isOn() ? -1 : 1, shape.FlipVertical.isOn() ? -1 : 1));
    const graphics::Point centre = unturn.about(whole.centre())(area.centre());
    area.x = centre.x - area.width / 2;
    area.y = centre.y - area.height / 2;
    shape.Geometry.TextArea = toShares->around(area);
    shape.TextRotation = shape.TextRotation.value_or(0) + *inShapeFractions(degreesOf(text, "rot"));
}

std::unique_ptr<RtfShape> readDiagramShape(const OOXReaderParameter& parameter, pugi::xml_node node) {
    const pugi::xml_node transform = node.child("dsp:spPr").child("a:xfrm"), extent = transform.child("a:ext");
    const DrawingSize size{twipsOfEmu(extent, "cx").value_or(0), twipsOfEmu(extent, "cy").value_or(0)};
    auto shape = readDrawnShape(parameter, node, size);
    readTextPlace(node.child("dsp:txXfrm"), transform, *shape);
    return shape;
}

// Each diagram has parts of its own; a file must not multiply its size by naming one again and again.
std::shared_ptr<XmlDocument> loadDiagramPart(DocxReading& reading, const std::optional<std::string>& part,
                                             std::string_view root) {
    constexpr int mostUses = 16;
    return part && ++reading.diagramUses[*part] <= mostUses ? reading.loadOptional(part, {root}) : nullptr;
}

// The data of a diagram names its drawing by a relationship of the part that shows it. Where it doesn't, the drawings
// come in the order of the diagrams.
std::optional<std::string> drawingPartOf(const OOXReaderParameter& parameter, pugi::xml_node ids) {
    const auto data =
        loadDiagramPart(parameter.reading, parameter.relationships.partById(valueOf(ids, "r:dm")), "dgm:dataModel");
    if (!data) return std::nullopt;
    for (const pugi::xml_node extension : data->root().child("dgm:extLst").children())
        if (const pugi::xml_node link = extension.child("dsp:dataModelExt"))
            return parameter.relationships.partById(valueOf(link, "relId"));
    return parameter.relationships.partByType(
        "diagramDrawing", [&](const std::string& part) { return !parameter.reading.diagramUses.contains(part); });
}

}  // namespace

std::unique_ptr<RtfShapeGroup> readDiagram(const OOXReaderParameter& parameter, pugi::xml_node ids, DrawingSize size) {
    const std::optional<std::string> part = drawingPartOf(parameter, ids);
    const auto drawing = loadDiagramPart(parameter.reading, part, "dsp:drawing");
    if (!drawing) return nullptr;
    const OOXRelsReader relationships(parameter.reading.package, *part);
    auto group = std::make_unique<RtfShapeGroup>();
    group->GroupLeft = group->GroupTop = 0;
    group->GroupRight = size.width * emuPerTwip;
    group->GroupBottom = size.height * emuPerTwip;
    for (const pugi::xml_node shape : drawing->root().child("dsp:spTree").children("dsp:sp"))
        group->Members.push_back(readDiagramShape({parameter.reading, relationships}, shape));
    return group->Members.empty() ? nullptr : std::move(group);
}

}  // namespace folioport::document
