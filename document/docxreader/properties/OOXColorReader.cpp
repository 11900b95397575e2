#include "document/docxreader/properties/OOXColorReader.h"

#include "document/docxreader/elements.h"
#include "document/model/properties/borderForms.h"

namespace folioport::document {
namespace {

// "50%" or, in thousandths of a percent, "50000".
double percentage(std::string_view text) {
    const double number = static_cast<double>(measure(text).value_or(0));
    return text.ends_with('%') ? number : number / 1000;
}

// DrawingML names text and background by their role in the document; themes have the colours under their own names.
std::string_view themeName(std::string_view role) {
    if (role == "tx1") return "dk1";
    if (role == "bg1") return "lt1";
    if (role == "tx2") return "dk2";
    if (role == "bg2") return "lt2";
    return role;
}

// Of a shading or a border: six digits, or nothing.
Number plainColor(RtfColorTable& colors, std::string_view text) {
    if (text.size() != 6) return {};
    const auto color = RtfColor::fromHexString(text);
    return color ? colors.AddItem(*color) : Number();
}

}  // namespace

bool OOXColorReader::Parse(const RtfColorTable& colors, pugi::xml_node node, RtfColor& color) {
    for (const pugi::xml_node form : node.children()) {
        const std::string_view value = valueOf(form, "val");
        std::optional<RtfColor> found;
        switch (xmlName(form)) {
            case "a:srgbClr"_xml: found = RtfColor::fromHexString(value); break;
            case "a:sysClr"_xml: found = RtfColor::fromHexString(valueOf(form, "lastClr")); break;
            case "a:prstClr"_xml: found = RtfColor::FromPresetName(value); break;
            case "a:schemeClr"_xml: {
                const RtfColor* theme = colors.GetColorByThemeName(value);
                if (!theme) theme = colors.GetColorByThemeName(themeName(value));
                if (theme) found = *theme;
                break;
            }
            case "a:hslClr"_xml: {
                constexpr double fullTurn = 360 * 60000;
                found = color;
                found->SetHSL(static_cast<double>(measure(valueOf(form, "hue")).value_or(0)) / fullTurn,
                              percentage(valueOf(form, "sat")) / 100, percentage(valueOf(form, "lum")) / 100);
                break;
            }
            case "a:scrgbClr"_xml:
                found = color;
                found->SetRGBPercent(static_cast<int>(percentage(valueOf(form, "r"))),
                                     static_cast<int>(percentage(valueOf(form, "g"))),
                                     static_cast<int>(percentage(valueOf(form, "b"))));
                break;
            default: continue;
        }
        if (found) color = *found;
        return found.has_value();
    }
    return false;
}

Number OOXColorReader::parseReference(RtfColorTable& colors, pugi::xml_node node) {
    const std::string_view value = valueOf(node);
    const std::string_view theme = valueOf(node, "w:themeColor");
    const bool isChanged = node.attribute("w:themeTint") || node.attribute("w:themeShade");
    // w:val holds what tint and shade make of the theme's colour.
    if (!theme.empty() && (!isChanged || value.empty())) {
        if (const RtfColor* color = colors.GetColorByThemeName(theme)) return colors.AddItem(RtfColor(*color));
    }
    if (value == "auto") return 0;
    const auto color = RtfColor::fromHexString(value);
    return color ? colors.AddItem(*color) : Number();
}

RtfShading OOXShadingReader::Parse(RtfColorTable& colors, pugi::xml_node node) {
    RtfShading shading;
    shading.ForeColor = plainColor(colors, valueOf(node, "w:color"));
    shading.BackColor = plainColor(colors, valueOf(node, "w:fill"));
    setShadingName(shading, valueOf(node));
    return shading;
}

RtfBorder OOXBorderReader::Parse(RtfColorTable& colors, pugi::xml_node node) {
    RtfBorder border;
    border.Color = plainColor(colors, valueOf(node, "w:color"));
    if (const Number space = measure(valueOf(node, "w:space"), 1); space.has_value())
        border.Space = *space * twipsPerPoint;
    if (const Number size = measure(valueOf(node, "w:sz"), 8); size.has_value()) border.Width = borderWidth(*size);
    border.Kind = borderKind(valueOf(node));
    if (border.Kind == RtfBorder::Single && hasFlag(node, "w:shadow")) border.Kind = RtfBorder::Shadowed;
    return border;
}

}  // namespace folioport::document
