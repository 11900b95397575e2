#include "components/fo/Attributes.h"

#include <cmath>

#include "platform/xml/XmlStringWriter.h"

namespace folioport::fo {

using document::RtfBorder;
using document::RtfShading;

std::string borderText(const document::RtfColorTable& colors, const RtfBorder& border) {
    if (!border.isSet() || border.Kind == RtfBorder::NoLine) return "none";
    const std::string text = strokeText(colors, border, lookOf(border).style);
    return border.Space > 0 ? text + ' ' + twipsText(*border.Space) : text;
}

Attributes& Attributes::text(std::string_view name, std::string_view value) {
    if (!value.empty()) appendAttribute(xml_, name, value);
    return *this;
}

Attributes& Attributes::number(std::string_view name, document::Number value) {
    if (value.has_value()) appendAttribute(xml_, name, *value);
    return *this;
}

Attributes& Attributes::twips(std::string_view name, document::Number length) {
    return length.has_value() ? text(name, twipsText(*length)) : *this;
}

Attributes& Attributes::height(document::Number length) {
    return length.isOn() ? twips(length < 0 ? "height" : "min-height", std::abs(*length)) : *this;
}

Attributes& Attributes::border(std::string_view side, const document::RtfColorTable& colors, const RtfBorder& border) {
    if (!border.isSet()) return *this;
    const bool isSide = side == "top" || side == "right" || side == "bottom" || side == "left";
    const bool isStandard = isSide && lookOf(border).isStandard && !(border.Space > 0);
    return text(std::string(isStandard ? "border-" : "x:border-").append(side), borderText(colors, border));
}

Attributes& Attributes::background(const document::RtfColorTable& colors, const RtfShading& shading) {
    const std::string color = shadingText(colors, shading);
    return color == "transparent" ? *this : text("background-color", color);
}

}  // namespace folioport::fo
