/*
 * Fills drawing records from small XML texts. Each overload parses its text into a Descriptor,
 * returns early if that has no element, and otherwise looks the values up by name. Pens and fonts
 * are then set field by field, whereas brushes, shadows and edges are assigned as whole records.
 */
#include "graphics/drawing/descriptors.h"

#include "platform/text/numbers.h"
#include "platform/xml/XmlDomReader.h"

namespace folioport::graphics {
namespace {

class Descriptor {
public:
    explicit Descriptor(const std::string& xml) {
        // If a step fails, the node stays empty, and the readers take that as the sign to leave
        // their record untouched.
        if (reader_.LoadXml(xml) && reader_.SelectRoot("/*")) reader_.GetNode(element_);
    }

    pugi::xml_node element() const { return element_; }
    std::string text(const char* name, const char* absent = "") const {
        // An attribute wins over a child element of the same name, even if its value is empty; the
        // fallback is for names that are found in neither form.
        if (const auto attribute = element_.attribute(name)) return attribute.value();
        const auto child = element_.child(name);
        return child ? textOf(child) : absent;
    }
    std::int32_t integer(const char* name) const { return leadingNumber(text(name)); }
    // Keeps the low eight bits, so 256 becomes 0 and -1 becomes 255.
    std::uint8_t byte(const char* name) const { return static_cast<std::uint8_t>(integer(name)); }
    double real(const char* name) const { return leadingReal(text(name)); }

private:
    // A pugi node is a mere handle that doesn't keep its document alive, so the reader has to stay
    // beside it.
    XmlDomReader reader_;
    pugi::xml_node element_;
};

/// Descriptors may still name a brush by an older numbering.
std::int32_t brushTypeOf(std::int32_t type) {
    // Numbers from solidBrush upwards are already the current ones.
    if (type >= IKwRenderer::solidBrush) return type;
    // 3 and 4 change places, so they must be caught before the range below, which would turn 3
    // into 2003.
    if (type == 3) return 2004;
    if (type == 4) return 2003;
    if (type >= 1 && type <= 7) return type + 2000;
    if (type == 8) return IKwRenderer::textureBrush;
    if (type >= 9 && type <= 61) return type + 4000;
    // This range starts again at 2001: 62 becomes 2001 and 70 becomes 2009. What no case catches,
    // such as 0 or a negative number, ends as a solid brush.
    if (type >= 62 && type <= 70) return type + 1939;
    return IKwRenderer::solidBrush;
}

Box brushRectangle(const Descriptor& values) {
    const auto rectangle = values.element().child("rectangle");
    const auto side = [&](const std::string& name) {
        // One form is used for all four sides: once there is a rectangle element, the rect- values
        // are ignored, even for a side that it lacks.
        return rectangle ? leadingReal(rectangle.attribute(name.c_str()).value())
                         : values.real(("rect-" + name).c_str());
    };
    return {side("left"), side("top"), side("width"), side("height")};
}

}  // namespace

void readDescriptor(const std::string& xml, CPen& pen) {
    const Descriptor values(xml);
    if (!values.element()) return;
    pen.color = values.integer("color");
    pen.alpha = values.integer("alpha");
    pen.size = values.real("size");
    pen.dashStyle = values.byte("style");
    pen.startCap = values.byte("line-start-cap");
    pen.endCap = values.byte("line-end-cap");
    pen.join = values.byte("line-join");
    pen.dashOffset = values.real("dash-offset");
    // Unlike the other values, this one is read as an attribute only; a child element of that name
    // has no effect.
    pen.align = leadingNumber(values.element().attribute("alignment").value());
    pen.dashPattern.clear();
    // The count serves as a switch. With 0 the pattern stays empty; with another number all dash
    // elements are taken, however many there are.
    if (values.integer("dash-pattern-count") == 0) return;
    for (const auto dash : values.element().child("dash-pattern").children("dash")) {
        pen.dashPattern.push_back(leadingReal(textOf(dash)));
    }
}

void readDescriptor(const std::string& xml, CBrush& brush) {
    const Descriptor values(xml);
    if (!values.element()) return;
    // Assigning a whole record also resets fields that the list leaves out. Designated
    // initializers must keep the order in which CBrush declares its fields.
    brush = {.type = brushTypeOf(values.integer("type")),
             .color1 = values.integer("color1"),
             .color2 = values.integer("color2"),
             .alpha1 = values.integer("alpha1"),
             .alpha2 = values.integer("alpha2"),
             .texturePath = values.text("texturepath"),
             .textureAlpha = values.integer("texturealpha"),
             .textureMode = values.integer("texturemode"),
             .hasRectangle = values.integer("rectable"),
             .rectangle = brushRectangle(values),
             .linearAngle = values.real("linearangle")};
}

void readDescriptor(const std::string& xml, CFont& font) {
    const Descriptor values(xml);
    if (!values.element()) return;
    const auto bit = [&](const char* name, IKwRenderer::Style style) { return values.integer(name) ? style : 0; };
    font.path = values.text("path");
    // Arial stands in when no name is given at all; a name that is present but empty stays empty.
    font.name = values.text("name", "Arial");
    font.size = values.real("size");
    // Bold, italic and strikeout are set by any number but 0. The underline keeps its number:
    // multiplying moves it to the place of underlineStyle, and the mask cuts off what would spill
    // into other bits.
    font.style = bit("bold", IKwRenderer::boldStyle) | bit("italic", IKwRenderer::italicStyle) |
                 (values.byte("underline") * IKwRenderer::underlineStyle & CFont::underlineBits) |
                 bit("strikeout", IKwRenderer::strikeoutStyle);
    font.stringGid = values.integer("gid");
}

void readDescriptor(const std::string& xml, CShadow& shadow) {
    const Descriptor values(xml);
    if (!values.element()) return;
    // Values that the text lacks are overwritten too: a descriptor with nothing but distancex sets
    // visible to 0.
    shadow = {.visible = values.integer("visible"),
              .distanceX = values.real("distancex"),
              .distanceY = values.real("distancey"),
              .blurSize = values.real("blursize"),
              .color = values.integer("color"),
              .alpha = values.integer("alpha")};
}

void readDescriptor(const std::string& xml, CEdgeText& edge) {
    const Descriptor values(xml);
    if (!values.element()) return;
    edge = {.visible = values.integer("visible"),
            .distance = values.real("dist"),
            .color = values.integer("color"),
            .alpha = values.integer("alpha")};
}

}  // namespace folioport::graphics
