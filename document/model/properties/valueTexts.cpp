#include "document/model/properties/valueTexts.h"

#include <algorithm>
#include <cmath>

namespace folioport::document {
namespace {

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

std::string widthText(Number width, Number unit) {
    constexpr double fiftieths = 50;
    if (!(width > 0)) return "";
    if (unit == TableUnit::FiftiethsOfPercent) return decimal(*width / fiftieths) + '%';
    return unit == TableUnit::Twips ? twipsText(*width) : "";
}

std::string paddingOf(const RtfCellProperty& cell, const RtfTableProperty& table) {
    const auto margin = [](Number own, Number usual) { return static_cast<double>(own.value_or(usual.value_or(0))); };
    return sidesText(margin(cell.MarginTop, table.MarginTop), margin(cell.MarginRight, table.MarginRight),
                     margin(cell.MarginBottom, table.MarginBottom), margin(cell.MarginLeft, table.MarginLeft));
}

std::string colorText(const RtfColor& color) { return '#' + hex(color); }

std::string colorText(const RtfColorTable& colors, Number reference, std::string_view automatic) {
    const RtfColor* color = colors.GetColor(reference);
    return color ? colorText(*color) : std::string(automatic);
}

std::optional<RtfColor> shadingColor(const RtfColorTable& colors, const RtfShading& shading) {
    const RtfColor *back = colors.GetColor(shading.BackColor), *fore = colors.GetColor(shading.ForeColor);
    const double cover = shading.Pattern == RtfShading::NoPattern ? 0 : coverOf(shading);
    if (!back && cover == 0) return std::nullopt;
    const RtfColor ground = back ? *back : RtfColor(0xFFFFFF), pattern = fore ? *fore : RtfColor();
    const auto mixed = [&](std::uint8_t RtfColor::*part) {
        return static_cast<std::uint8_t>(std::lround(std::lerp(ground.*part, pattern.*part, cover)));
    };
    return RtfColor(mixed(&RtfColor::Red), mixed(&RtfColor::Green), mixed(&RtfColor::Blue));
}

std::string shadingText(const RtfColorTable& colors, const RtfShading& shading) {
    const std::optional<RtfColor> color = shadingColor(colors, shading);
    return color ? colorText(*color) : "transparent";
}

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

std::string strokeText(const RtfColorTable& colors, const RtfBorder& border, std::string_view style) {
    constexpr std::int64_t thinnest = 5, thickest = 240;
    const BorderLook look = lookOf(border);
    const std::int64_t width = std::clamp(border.Width.value_or(0), thinnest, thickest) * look.factor + look.extra;
    return twipsText(width) + ' ' + std::string(style) + ' ' + colorText(colors, border.Color, "#000000");
}

}  // namespace folioport::document
