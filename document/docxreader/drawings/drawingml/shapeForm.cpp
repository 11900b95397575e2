#include "document/docxreader/drawings/drawingml/shapeForm.h"

#include "document/docxreader/drawings/drawingml/customGeometry.h"
#include "document/docxreader/drawings/shapes.h"
#include "document/model/drawings/presetHandles.h"
#include "document/model/drawings/presetNames.h"

namespace folioport::document {
namespace {

constexpr Code bodyAnchors[] = {{0, "", "t"}, {1, "", "ctr"}, {2, "", "b"}};
constexpr Code bodyFlows[] = {{1, "", "eaVert"}, {2, "", "vert270"}, {3, "", "vert"}};

void readPreset(pugi::xml_node preset, DrawingSize size, RtfShape& shape) {
    const std::string_view name = valueOf(preset, "prst");
    if (name.empty() || name == "rect") return;  // the text box, frame or rectangle that the content says
    shape.Preset = name;
    if (!shape.Picture) shape.ShapeType = codeOf(presetNames, name);
    for (const pugi::xml_node handle : preset.child("a:avLst").children("a:gd")) {
        const std::vector<std::string_view> formula = piecesOf(valueOf(handle, "fmla"), " ");
        if (formula.size() == 2) shape.Handles[std::string(valueOf(handle, "name"))] = leadingNumber(formula[1]);
    }
    setAdjustValues(shape, static_cast<double>(size.width), static_cast<double>(size.height));
}

}  // namespace

void readShapeTransform(pugi::xml_node transform, RtfShape& shape) {
    if (!transform) return;
    shape.RelativeLeft = leadingNumber(valueOf(transform.child("a:off"), "x"));
    shape.RelativeTop = leadingNumber(valueOf(transform.child("a:off"), "y"));
    shape.RelativeRight = *shape.RelativeLeft + leadingNumber(valueOf(transform.child("a:ext"), "cx"));
    shape.RelativeBottom = *shape.RelativeTop + leadingNumber(valueOf(transform.child("a:ext"), "cy"));
    if (const double turn = degreesOf(transform, "rot"); turn != 0)
        shape.Rotation = shape.RelativeRotation = inShapeFractions(turn);
    setFlag(shape.FlipHorizontal, transform, "flipH");
    setFlag(shape.FlipVertical, transform, "flipV");
}

void readShapeForm(pugi::xml_node properties, DrawingSize size, RtfShape& shape) {
    readShapeTransform(properties.child("a:xfrm"), shape);
    readPreset(properties.child("a:prstGeom"), size, shape);
    if (const pugi::xml_node custom = properties.child("a:custGeom")) {
        // Its formulas count in the shape's own units, which a group may scale.
        const pugi::xml_node extent = properties.child("a:xfrm").child("a:ext");
        shape.Geometry = readCustomGeometry(custom, extent.attribute("cx").as_double(size.width * emuPerTwip),
                                            extent.attribute("cy").as_double(size.height * emuPerTwip));
    }
}

void readTextBodyProperties(pugi::xml_node body, RtfShape& shape) {
    shape.TextLeft = twipsOfEmu(body, "lIns");
    shape.TextTop = twipsOfEmu(body, "tIns");
    shape.TextRight = twipsOfEmu(body, "rIns");
    shape.TextBottom = twipsOfEmu(body, "bIns");
    shape.TextAnchor = codeOf(bodyAnchors, valueOf(body, "anchor"));
    shape.TextFlow = codeOf(bodyFlows, valueOf(body, "vert"));
    if (valueOf(body, "wrap") == "none") shape.TextWrap = RtfShape::KeepsLines;
    if (body.child("a:spAutoFit")) shape.FitToText = 1;
    shape.TextRotation =
        hasFlag(body, "upright") ? Number(-shape.Rotation.value_or(0)) : inShapeFractions(degreesOf(body, "rot"));
}

}  // namespace folioport::document
