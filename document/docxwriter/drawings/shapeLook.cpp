/*
 * Turns the fill and line fields of an RTF shape into VML markup. appendLookAttributes writes into
 * a start tag that is still open, while appendLookElements writes child elements and so belongs
 * after that tag is closed. Both append to the caller's string. Outside gradients a field without
 * a value writes nothing, which leaves the default of VML or of the shape's type in force.
 */
#include "document/docxwriter/drawings/shapeLook.h"

#include "document/model/drawings/shapeFields.h"
#include "document/model/tables/RtfColorTable.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {
namespace {

std::string shapeColorText(std::int64_t color) { return hex(RtfColor::fromBlueGreenRed(color)).insert(0, 1, '#'); }
// The "f" marks a VML number in 65536ths, so 32768 becomes "32768f", one half. A missing value
// becomes "0f".
std::string fractionText(Number value) { return std::to_string(value.value_or(0)) + "f"; }

void appendShapeColor(std::string& xml, std::string_view attribute, Number color) {
    // A missing colour has to fail this test as well, since the colour is dereferenced next.
    // Negative ones write nothing.
    if (color >= 0) appendAttribute(xml, attribute, shapeColorText(*color));
}

void appendFraction(std::string& xml, std::string_view attribute, Number value) {
    if (value.has_value()) appendAttribute(xml, attribute, fractionText(value));
}

void appendGradient(std::string& xml, const RtfShape& shape) {
    appendAttribute(xml, "type", shape.hasRoundGradient() ? "gradientRadial" : "gradient");
    appendShapeColor(xml, "color2", shape.FillBackColor);
    appendFraction(xml, "o:opacity2", shape.FillBackOpacity);
    // Once there is a gradient its angle and focus are written even if the shape lacks them; both
    // then count as 0.
    appendAttribute(xml, "angle", shape.FillAngle.value_or(0) / shapeFraction);
    appendAttribute(xml, "focus", std::to_string(shape.FillFocus.value_or(0)) + "%");
    if (shape.hasRoundGradient())
        appendAttribute(xml, "focusposition", fractionText(shape.FillToLeft) + ',' + fractionText(shape.FillToTop));
    std::string colors;
    // Each stop becomes a position and a colour with a blank between. The separator is empty while
    // the list is, so no semicolon stands in front.
    for (const ShapeGradientStop& stop : shape.GradientStops)
        colors.append(colors.empty() ? "" : ";") +=
            fractionText(inShapeFractions(stop.Position)) + ' ' + shapeColorText(stop.Color);
    if (!colors.empty()) appendAttribute(xml, "colors", colors);
}

std::string fillAttributes(const RtfShape& shape) {
    std::string xml;
    appendFraction(xml, "opacity", shape.FillOpacity);
    if (shape.hasGradient()) appendGradient(xml, shape);
    return xml;
}

std::string strokeAttributes(const RtfShape& shape) {
    std::string xml;
    appendName(xml, "startarrow", arrowheads, shape.LineStartArrowhead);
    appendName(xml, "startarrowlength", arrowLengths, shape.LineStartArrowLength);
    appendName(xml, "startarrowwidth", arrowWidths, shape.LineStartArrowWidth);
    appendName(xml, "endarrow", arrowheads, shape.LineEndArrowhead);
    appendName(xml, "endarrowlength", arrowLengths, shape.LineEndArrowLength);
    appendName(xml, "endarrowwidth", arrowWidths, shape.LineEndArrowWidth);
    appendName(xml, "dashstyle", lineDashings, shape.LineDashing);
    appendName(xml, "endcap", lineCaps, shape.LineCap);
    appendName(xml, "joinstyle", lineJoins, shape.LineJoin);
    appendFraction(xml, "opacity", shape.LineOpacity);
    return xml;
}

void appendLineAttributes(std::string& xml, const RtfShape& shape) {
    appendShapeColor(xml, "strokecolor", shape.LineColor);
    if (shape.LineWidth >= 0) {
        // EMU as hundredths of a point.
        const std::int64_t width = *shape.LineWidth / 127;
        // 9525 EMU give 75 hundredths and "0.75pt". 13335 give 105, where the extra zero makes
        // "1.05pt" instead of "1.5pt".
        std::string text = std::to_string(width / 100) + ".";
        if (width % 100 < 10) text += '0';
        appendAttribute(xml, "strokeweight", text + std::to_string(width % 100) + "pt");
    }
}

}  // namespace

void appendName(std::string& xml, std::string_view attribute, std::span<const Code> codes, Number value) {
    if (const std::string_view name = nameOf(codes, value); !name.empty()) appendAttribute(xml, attribute, name);
}

void appendLookAttributes(std::string& xml, const RtfShape& shape) {
    // The shapetype of a picture frame already turns fill and line off, so only a line that is on
    // has to be stated, and a fill colour is not written.
    if (shape.getShapeType() == RtfShape::PictureFrame) {
        if (shape.Stroked.isOn()) appendLineAttributes(xml += R"( stroked="t")", shape);
        return;
    }
    // VML fills and strokes a shape unless told otherwise, so only an explicit 0 needs an
    // attribute.
    if (shape.Filled == 0) xml += R"( filled="f")";
    appendShapeColor(xml, "fillcolor", shape.FillColor);
    if (shape.Stroked == 0) xml += R"( stroked="f")";
    appendLineAttributes(xml, shape);
}

void appendLookElements(std::string& xml, const RtfShape& shape) {
    // Without any attributes the element is left out altogether.
    if (const std::string fill = fillAttributes(shape); !fill.empty()) xml.append("<v:fill").append(fill).append("/>");
    if (const std::string stroke = strokeAttributes(shape); !stroke.empty())
        xml.append("<v:stroke").append(stroke).append("/>");
}

}  // namespace folioport::document
