/*
 * Reads how a shape is filled and outlined, first from the attributes of its element and then from
 * its "v:fill" and "v:stroke" children, so that the children win. Most setters leave a field alone
 * when the text is missing or unreadable, which lets a second pass add to what a first one found.
 * Gradients are the exception: they set some fields afresh, and they need the first fill colour to
 * be read before them.
 */
#include "document/docxreader/drawings/vml/vmlLook.h"

#include "document/docxreader/drawings/shapes.h"
#include "document/docxreader/drawings/vml/OOXVmlStyleParser.h"
#include "document/docxreader/elements.h"
#include "document/model/drawings/shapeFields.h"
#include "platform/text/numbers.h"

namespace folioport::document {
namespace {

constexpr int emuPerPoint = 12700;

void setVmlColor(Number& field, pugi::xml_node element, const char* attribute) {
    if (const Number color = OOXVmlStyleParser::parseColor(valueOf(element, attribute)); color.has_value())
        field = color;
}

void setVmlFraction(Number& field, std::string_view text) {
    // Empty text means that nothing was said, whereas "0" is a value and is stored.
    if (!text.empty()) field = inShapeFractions(OOXVmlStyleParser::ParseFraction(text));
}

// A number without unit is EMU.
void setVmlWeight(RtfShape& shape, pugi::xml_node element, const char* attribute) {
    // With this scale "0.75pt" gives 0.75 * 12700 = 9525.
    if (const Number width = measure(valueOf(element, attribute), emuPerPoint); width.has_value())
        shape.LineWidth = width;
}

// "fill darken(118)" and "fill lighten(51)" keep so many 255ths of the first colour.
Number derivedColor(std::string_view text, Number first) {
    const bool darkens = text.starts_with("fill darken(");
    if (!darkens && !text.starts_with("fill lighten(")) return {};
    // The clamp keeps each part within a byte. "fill lighten(51)" keeps 51 / 255 = 0.2 of the
    // colour and takes the rest from white, so a part of 0 becomes 204 and one of 255 stays.
    const double kept = std::clamp(leadingNumber(text.substr(text.find('(') + 1)) / 255.0, 0.0, 1.0);
    // Without a first colour, white is darkened or lightened.
    RtfColor color = RtfColor::fromBlueGreenRed(first.value_or(0xFFFFFF));
    for (std::uint8_t* part : {&color.Red, &color.Green, &color.Blue})
        *part = static_cast<std::uint8_t>(std::lerp(darkens ? 0.0 : 255.0, *part, kept));
    return shapeColor(color);
}

void readVmlGradient(pugi::xml_node fill, RtfShape& shape) {
    shape.FillType = valueOf(fill, "type") == "gradient" ? RtfShape::ScaledShade : RtfShape::ShadeFromShape;
    // This also clears a second colour from an earlier pass when "color2" isn't derived from the
    // first; a plain colour is then set by the next line.
    shape.FillBackColor = derivedColor(valueOf(fill, "color2"), shape.FillColor);
    setVmlColor(shape.FillBackColor, fill, "color2");
    setVmlFraction(shape.FillBackOpacity, valueOf(fill, "o:opacity2"));
    setVmlFraction(shape.FillAngle, valueOf(fill, "angle"));
    shape.FillFocus = measure(valueOf(fill, "focus"));
    const std::string_view centre = valueOf(fill, "focusposition");
    // Without a comma the whole text is the left share and the top stays; an empty half leaves its
    // field alone too.
    setVmlFraction(shape.FillToLeft, centre.substr(0, centre.find(',')));
    if (const std::size_t comma = centre.find(','); comma != centre.npos)
        setVmlFraction(shape.FillToTop, centre.substr(comma + 1));

    std::vector<ShapeGradientStop> stops;
    for (const std::string_view stop : piecesOf(valueOf(fill, "colors"), ";")) {
        const std::vector<std::string_view> words = piecesOf(stop, " ");
        // A stop is a place and a colour, as "32768f red" for red at 0.5. One that lacks either,
        // or whose colour isn't known, is left out.
        if (const Number color = words.size() < 2 ? Number() : OOXVmlStyleParser::parseColor(words[1]);
            color.has_value())
            stops.push_back({OOXVmlStyleParser::ParseFraction(words[0]), static_cast<std::int32_t>(*color)});
    }
    shape.setGradientStops(std::move(stops));
}

}  // namespace

// Both stand in attributes, or in elements of their own that go before.
void readVmlLook(pugi::xml_node node, RtfShape& shape) {
    const pugi::xml_node fill = node.child("v:fill"), stroke = node.child("v:stroke");
    setFlag(shape.Filled, node, "filled");
    setFlag(shape.Filled, fill, "on");
    setVmlColor(shape.FillColor, node, "fillcolor");
    setVmlColor(shape.FillColor, fill, "color");
    setVmlFraction(shape.FillOpacity, valueOf(fill, "opacity"));
    // Comes after both fill colours, as "fill darken" starts from the one that won.
    if (valueOf(fill, "type").starts_with("gradient")) readVmlGradient(fill, shape);

    setFlag(shape.Stroked, node, "stroked");
    setFlag(shape.Stroked, stroke, "on");
    setVmlColor(shape.LineColor, node, "strokecolor");
    setVmlColor(shape.LineColor, stroke, "color");
    setVmlWeight(shape, node, "strokeweight");
    setVmlWeight(shape, stroke, "weight");
    setVmlFraction(shape.LineOpacity, valueOf(stroke, "opacity"));
    // These names have no case in the switch of ParseDeclaration, so its table turns their words
    // into codes, as it does for styles.
    for (const char* name : {"startarrow", "startarrowwidth", "startarrowlength", "endarrow", "endarrowwidth",
                             "endarrowlength", "dashstyle", "endcap", "joinstyle"})
        OOXVmlStyleParser::ParseDeclaration(shape, name, valueOf(stroke, name));
}

}  // namespace folioport::document
