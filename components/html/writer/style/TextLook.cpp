#include "components/html/writer/style/TextLook.h"

#include <algorithm>

#include "components/common/cssString.h"
#include "components/html/writer/markupText.h"
#include "document/model/properties/valueTexts.h"
#include "platform/text/utf8.h"

namespace folioport::html::writer {
namespace {

using document::RtfCharProperty;
using document::RtfFont;

// Many files don't tell the kind of a font; the names of the most common ones do.
std::string_view genericFamilyOf(const RtfFont& font) {
    const std::string name = lowerCase(font.Name);
    const auto hasAny = [&](std::initializer_list<std::string_view> words) {
        return std::ranges::any_of(words, [&](std::string_view word) { return name.find(word) != name.npos; });
    };
    if (font.Pitch == RtfFont::Fixed || hasAny({" mono", "courier", "consol"})) return "monospace";
    if (font.Family == RtfFont::Swiss || font.Family == RtfFont::Modern ||
        hasAny({"sans", "arial", "helvetica", "aptos", "calibri", "segoe", "gothic", "verdana", "tahoma"})) {
        return "sans-serif";
    }
    return font.Family == RtfFont::Script ? "cursive" : "serif";
}

std::string_view decorationOf(const RtfCharProperty& property) {
    const bool isUnderlined = property.UnderlineKind.isOn() && property.UnderlineKind != RtfCharProperty::UnderlineNone;
    if (property.Strike.isOn() || property.DoubleStrike.isOn())
        return isUnderlined ? "underline line-through" : "line-through";
    return isUnderlined ? "underline" : "none";
}

std::string_view scriptOf(const RtfCharProperty& property) {
    if (property.Superscript.isOn()) return "sup";
    return property.Subscript.isOn() ? "sub" : "";
}

std::string withoutColor(std::string border, std::string_view textColor) {
    if (!textColor.empty() && border.ends_with(textColor)) border.resize(border.size() - textColor.size() - 1);
    return border;
}

std::string halfPointsText(std::int64_t halfPoints) { return document::pointsText(halfPoints / 2.0); }

/// Below that brightness white stands out from a colour, and black doesn't.
constexpr double leastLight = 76;

double brightnessOf(const document::RtfColor& color) {
    return 0.299 * color.Red + 0.587 * color.Green + 0.114 * color.Blue;
}

bool isNearlyWhite(const document::RtfColor& color) { return brightnessOf(color) > 240; }

bool isDarkGrey(const document::RtfColor& color) {
    constexpr int brightest = 0x60, mostTint = 16;
    const auto [least, most] = std::minmax({color.Red, color.Green, color.Blue});
    return most < brightest && most - least <= mostTint;
}

/// Readers leave coloured text as it is when they turn a page black.
document::RtfColor readableAtNight(const document::RtfColor& color) {
    constexpr double white = 255;
    const double brightness = brightnessOf(color);
    if (brightness >= leastLight) return color;
    const double lightened = (leastLight - brightness) / (white - brightness);
    const auto mixed = [&](std::uint8_t part) { return static_cast<std::uint8_t>(part + (white - part) * lightened); };
    return {mixed(color.Red), mixed(color.Green), mixed(color.Blue)};
}

std::string colorOf(const document::RtfColorTable& colors, const RtfCharProperty& property, Ink ink, bool isInBook) {
    const std::string automatic = colorText(document::RtfColor(static_cast<std::uint32_t>(ink)));
    const std::string text = colorText(colors, property.Color, automatic);
    const bool isOnLight = ink == Ink::black || ink == Ink::blackOnWhite;
    if (!isOnLight || property.Highlight.isOn()) return text;
    const document::RtfColor color = *document::RtfColor::fromHexString(text);
    if (ink == Ink::blackOnWhite && isNearlyWhite(color)) return automatic;
    if (!isInBook) return text;
    return isDarkGrey(color) ? automatic : colorText(readableAtNight(color));
}

}  // namespace

Ink inkOn(const document::RtfColor& ground) {
    if (brightnessOf(ground) < leastLight) return Ink::white;
    return isNearlyWhite(ground) ? Ink::blackOnWhite : Ink::black;
}

Ink inkOn(const document::RtfColorTable& colors, const document::RtfShading& shading, Ink around) {
    const auto ground = shadingColor(colors, shading);
    return ground ? inkOn(*ground) : around;
}

TextLook TextLook::of(const document::RtfDocument& document, const RtfCharProperty& property, Ink ink, bool isInBook) {
    constexpr std::int64_t usualHalfPoints = 20;
    const document::RtfColorTable& colors = document.Colors;
    const RtfFont* font = document.Fonts.GetFont(property.Font);
    const bool isNamed = font && !font->Name.empty();
    const std::string color = colorOf(colors, property, inkOn(colors, property.Shading, ink), isInBook);
    return {
        .fontName = isNamed ? font->Name : "",
        .family = isNamed ? (common::cssString(allowedText(font->Name)) + ',').append(genericFamilyOf(*font)) : "",
        .halfPoints = property.FontSize > 0 ? *property.FontSize : usualHalfPoints,
        .isBold = property.Bold.isOn(),
        .isItalic = property.Italic.isOn(),
        .hasSmallCaps = property.SmallCaps.isOn(),
        .isUpperCase = property.Caps.isOn(),
        .color = color,
        .decoration = decorationOf(property),
        .own = {.script = scriptOf(property),
                .raise = property.Up.value_or(0) - property.Down.value_or(0),
                .spacing = property.CharSpacing.value_or(0),
                .background = colorText(colors, property.Highlight, shadingText(colors, property.Shading)),
                .border = borderValue(colors, property.Border, color)},
    };
}

void TextLook::declareFont(Declarations& declarations, const TextLook& given) const {
    declarations.add("font-family", family, given.family);
    if (halfPoints != given.halfPoints) declarations.add("font-size", halfPointsText(halfPoints));
}

void TextLook::declare(Declarations& declarations, const TextLook& given, bool hasOwnGround,
                       std::string_view colorAround) const {
    const bool isMarked = own.background != given.own.background && own.background != "transparent";
    declareFont(declarations, given);
    if (hasOwnGround || isMarked) {
        declarations.add("color", color);
    } else if (color != given.color) {
        declarations.add("color", color == colorAround ? "inherit" : color);
    }
    if (isBold != given.isBold) declarations.add("font-weight", isBold ? "bold" : "normal");
    if (isItalic != given.isItalic) declarations.add("font-style", isItalic ? "italic" : "normal");
    if (hasSmallCaps != given.hasSmallCaps) declarations.add("font-variant", hasSmallCaps ? "small-caps" : "normal");
    if (isUpperCase != given.isUpperCase) declarations.add("text-transform", isUpperCase ? "uppercase" : "none");
    declarations.add("text-decoration", decoration, given.decoration);
    if (own.raise != given.own.raise) declarations.add("vertical-align", halfPointsText(own.raise));
    if (own.spacing != given.own.spacing) declarations.add("letter-spacing", document::twipsText(own.spacing));
    declarations.add("background-color", own.background, given.own.background);
    declarations.add("border", own.border, given.own.border);
}

std::string borderValue(const document::RtfColorTable& colors, const document::RtfBorder& border,
                        std::string_view textColor) {
    if (!border.isSet() || border.Kind == document::RtfBorder::NoLine) return "none";
    const document::BorderLook look = lookOf(border);
    const std::string_view style = look.isStandard ? look.style : look.style.starts_with("dot") ? "dashed" : "double";
    return withoutColor(strokeText(colors, border, style), textColor);
}

std::string borderValue(const document::RtfShape& shape, std::string_view textColor) {
    constexpr double emusInPoint = 12700, usualLine = 9525;
    if (shape.Stroked == 0) return {};
    const double width = (shape.LineWidth > 0 ? *shape.LineWidth : usualLine) / emusInPoint;
    const auto color = document::RtfColor::fromBlueGreenRed(shape.LineColor.value_or(0));
    return withoutColor(document::pointsText(width) + " solid " + colorText(color), textColor);
}

}  // namespace folioport::html::writer
