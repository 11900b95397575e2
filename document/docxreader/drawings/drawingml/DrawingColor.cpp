#include "document/docxreader/drawings/drawingml/DrawingColor.h"

#include "document/docxreader/drawings/drawingml/values.h"
#include "document/docxreader/properties/OOXColorReader.h"

namespace folioport::document {
namespace {

// All from 0 to 1.
struct HslColor {
    double hue = 0, saturation = 0, luminance = 0;
};

HslColor hslOf(const RtfColor& color) {
    const double red = color.Red / 255.0, green = color.Green / 255.0, blue = color.Blue / 255.0;
    const auto [low, high] = std::minmax({red, green, blue});
    const double range = high - low;
    if (range == 0) return {0, 0, high};
    const double sixths = high == red     ? (green - blue) / range
                          : high == green ? 2 + (blue - red) / range
                                          : 4 + (red - green) / range;
    return {sixths / 6, range / (1 - std::abs(high + low - 1)), (high + low) / 2};
}

void changeHsl(RtfColor& color, double HslColor::*part, double factor, double offset) {
    HslColor hsl = hslOf(color);
    hsl.*part = hsl.*part * factor + offset;
    color.SetHSL(hsl.hue - std::floor(hsl.hue), hsl.saturation, hsl.luminance);
}

// Mixes light, not the numbers that stand for it. `other` is 0 for black, 1 for white.
void mixLight(RtfColor& color, double share, double other) {
    constexpr double gamma = 2.3;
    for (std::uint8_t* part : {&color.Red, &color.Green, &color.Blue}) {
        const double light = std::lerp(other, std::pow(*part / 255.0, gamma), std::clamp(share, 0.0, 1.0));
        *part = static_cast<std::uint8_t>(std::lround(255 * std::pow(light, 1 / gamma)));
    }
}

void applyChange(pugi::xml_node change, DrawingColor& result) {
    const double value = shareOf(change, "val");
    switch (xmlName(change)) {
        case "a:alpha"_xml: result.opacity = std::clamp(value, 0.0, 1.0); break;
        case "a:lumMod"_xml: changeHsl(result.color, &HslColor::luminance, value, 0); break;
        case "a:lumOff"_xml: changeHsl(result.color, &HslColor::luminance, 1, value); break;
        case "a:satMod"_xml: changeHsl(result.color, &HslColor::saturation, value, 0); break;
        case "a:satOff"_xml: changeHsl(result.color, &HslColor::saturation, 1, value); break;
        case "a:hueOff"_xml: changeHsl(result.color, &HslColor::hue, 1, degreesOf(change, "val") / 360); break;
        case "a:shade"_xml: mixLight(result.color, value, 0); break;
        case "a:tint"_xml: mixLight(result.color, value, 1); break;
        default: break;
    }
}

}  // namespace

std::optional<DrawingColor> DrawingColor::read(const RtfColorTable& colors, pugi::xml_node node,
                                               const std::optional<DrawingColor>& placeholder) {
    const pugi::xml_node form =
        node.find_child([](pugi::xml_node child) { return child.type() == pugi::node_element; });
    std::optional<DrawingColor> result = DrawingColor();
    if (valueOf(form, "val") == "phClr") {
        result = placeholder;
    } else if (!OOXColorReader::Parse(colors, node, result->color)) {
        result.reset();
    }
    if (!result) return result;
    result->color.ThemeColor = 0;
    for (const pugi::xml_node change : form.children()) applyChange(change, *result);
    return result;
}

}  // namespace folioport::document
