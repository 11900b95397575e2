#include "components/fo/Attributes.h"

#include <algorithm>
#include <cmath>

#include "platform/xml/XmlStringWriter.h"

namespace folioport::fo {
namespace {

using document::RtfBorder;
using document::RtfColor;
using document::RtfShading;

/// A border's width is that of its main stroke; all its strokes and gaps take `factor` × width + `extra` twips.
struct BorderLook {
    std::string_view style;
    bool isStandard = false;
    int factor = 1;
    int extra = 0;
};

BorderLook lookOf(const RtfBorder& border) {
    switch (border.Kind.value_or(RtfBorder::Single)) {
        case RtfBorder::NoLine: return {"none", true};
        case RtfBorder::Double: return {"double", true, 3};
        case RtfBorder::Dotted: return {"dotted", true};
        case RtfBorder::Dashed:
        case RtfBorder::SmallDashes: return {"dashed", true};
        case RtfBorder::Inset:
        case RtfBorder::Engraved: return {"inset", true};
        case RtfBorder::Outset:
        case RtfBorder::Embossed: return {"outset", true};
        case RtfBorder::DotDash:
        case RtfBorder::DashDot:
        case RtfBorder::DashDotStroked: return {"dot-dash"};
        case RtfBorder::DotDotDash: return {"dot-dot-dash"};
        case RtfBorder::Triple: return {"triple", false, 5};
        case RtfBorder::ThinThickSmall: return {"thin-thick", false, 1, 30};
        case RtfBorder::ThickThinSmall: return {"thick-thin", false, 1, 30};
        case RtfBorder::ThinThickThinSmall: return {"thin-thick-thin", false, 1, 60};
        case RtfBorder::ThinThickMedium: return {"thin-thick", false, 2};
        case RtfBorder::ThickThinMedium: return {"thick-thin", false, 2};
        case RtfBorder::ThinThickThinMedium: return {"thin-thick-thin", false, 3};
        case RtfBorder::ThinThickLarge: return {"thin-thick", false, 1, 45};
        case RtfBorder::ThickThinLarge: return {"thick-thin", false, 1, 45};
        case RtfBorder::ThinThickThinLarge: return {"thin-thick-thin", false, 2, 60};
        case RtfBorder::Wave: return {"wave", false, 1, 45};
        case RtfBorder::DoubleWave: return {"double-wave", false, 1, 90};
        default: return {"solid", true};
    }
}

/// How much of the ground a pattern covers.
double coverOf(const RtfShading& shading) {
    constexpr double whole = 10'000;
    if (shading.Value.has_value()) return std::clamp(*shading.Value / whole, 0.0, 1.0);
    if (!shading.Pattern.has_value()) return 0;
    return shading.Pattern < RtfShading::DarkHorizontal ? 0.25 : 0.5;
}

}  // namespace

std::string decimal(double number) {
    constexpr std::int64_t scale = 10'000;
    constexpr double largest = 1e12;
    const std::int64_t scaled = std::isnan(number) ? 0 : std::llround(std::min(std::abs(number), largest) * scale);
    std::string text = number < 0 && scaled > 0 ? "-" : "";
    text += std::to_string(scaled / scale);
    if (scaled % scale != 0) text += '.';
    for (std::int64_t rest = scaled % scale; rest != 0; rest = rest * 10 % scale)
        text += static_cast<char>('0' + rest * 10 / scale);
    return text;
}

std::string pointsText(double points) { return decimal(points) + "pt"; }

std::string sidesText(double top, double right, double bottom, double left) {
    const std::string two = twipsText(top) + ' ' + twipsText(right);
    return top == bottom && right == left ? two : two + ' ' + twipsText(bottom) + ' ' + twipsText(left);
}

std::string colorText(const RtfColor& color) { return '#' + document::hex(color); }

std::string colorText(const document::RtfColorTable& colors, document::Number reference, std::string_view automatic) {
    const RtfColor* color = colors.GetColor(reference);
    return color ? colorText(*color) : std::string(automatic);
}

std::string shadingText(const document::RtfColorTable& colors, const RtfShading& shading) {
    const RtfColor *back = colors.GetColor(shading.BackColor), *fore = colors.GetColor(shading.ForeColor);
    const double cover = shading.Pattern == RtfShading::NoPattern ? 0 : coverOf(shading);
    if (!back && cover == 0) return "transparent";
    const RtfColor ground = back ? *back : RtfColor(0xFFFFFF), pattern = fore ? *fore : RtfColor();
    const auto mixed = [&](std::uint8_t RtfColor::*part) {
        return static_cast<std::uint8_t>(std::lround(std::lerp(ground.*part, pattern.*part, cover)));
    };
    return colorText({mixed(&RtfColor::Red), mixed(&RtfColor::Green), mixed(&RtfColor::Blue)});
}

std::string borderText(const document::RtfColorTable& colors, const RtfBorder& border) {
    constexpr std::int64_t thinnest = 5, thickest = 240;
    if (!border.isSet() || border.Kind == RtfBorder::NoLine) return "none";
    const BorderLook look = lookOf(border);
    const std::int64_t width = std::clamp(border.Width.value_or(0), thinnest, thickest) * look.factor + look.extra;
    std::string text =
        twipsText(width) + ' ' + std::string(look.style) + ' ' + colorText(colors, border.Color, "#000000");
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
