#include "document/docxreader/properties/OOXRunPropertyReader.h"

#include <algorithm>
#include <initializer_list>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXColorReader.h"
#include "document/model/formatNumber.h"
#include "document/model/properties/characterFields.h"
#include "document/model/tables/fontFields.h"
#include "document/model/tables/highlights.h"

namespace folioport::document {
namespace {

constexpr int halfPoints = 2;

void mergeStyle(const DocxReading& reading, Number number, RtfCharProperty& property) {
    const auto* style = reading.document.Styles.GetStyleResulting<RtfCharStyle>(number);
    if (!style) return;
    property.Merge(style->CharProperty);
    property.CharStyle = number;
}

// Raised and lowered text undo each other, and position 0 undoes both.
void setPosition(RtfCharProperty& property, Number position) {
    if (!position.has_value()) return;
    property.Up = position < 0 ? Number() : position;
    property.Down = position < 0 ? Number(-*position) : Number();
}

void setVerticalAlign(RtfCharProperty& property, std::string_view name) {
    if (name != "baseline" && name != "subscript" && name != "superscript") return;
    property.Subscript = name == "subscript";
    property.Superscript = name == "superscript";
}

// Runs with one id share the width that the first of them gives.
void setFitText(DocxReading& reading, pugi::xml_node node, RtfCharProperty& property) {
    const Number width = measure(valueOf(node));
    if (!width.has_value()) return;
    const std::int64_t id = measure(valueOf(node, "w:id")).value_or(0);
    property.FitText = id == reading.lastFitText ? Number(-1) : width;
    reading.lastFitText = id;
}

// Many files leave the fonts of their bullets out of the font table, which would tell that they hold symbols.
Number addFont(RtfFontTable& fonts, std::string_view name) {
    constexpr std::string_view symbolFonts[] = {"Symbol", "Wingdings", "Wingdings 2", "Wingdings 3", "Webdings"};
    RtfFont font;
    font.Name = name;
    if (std::ranges::find(symbolFonts, name) != std::end(symbolFonts)) font.CharacterSet = symbolCharacterSet;
    return fonts.AddItem(std::move(font));
}

}  // namespace

void OOXRunPropertyReader::Parse(DocxReading& reading, pugi::xml_node node, RtfCharProperty& property, Place place) {
    RtfDocument& document = reading.document;
    if (place != InDefinition && !node.child("w:rStyle")) mergeStyle(reading, reading.defaultCharStyle, property);
    for (const pugi::xml_node child : node.children()) {
        switch (xmlName(child)) {
            case "w:rStyle"_xml:
                if (place == InDefinition) break;  // the styles aren't complete yet
                if (const RtfStyle* style = std::as_const(document.Styles).GetStyleByName(valueOf(child));
                    style && !(place == InContents && style->Name == "Hyperlink"))
                    mergeStyle(reading, style->StyleNumber, property);
                break;
            case "w:rFonts"_xml: OOXRunFontsReader::Parse(reading, child, property); break;
            case "w:lang"_xml:
                if (child.attribute("w:val")) property.OtherLanguage = !isEnglish(valueOf(child));
                break;
            case "w:rtl"_xml: property.RightToLeft = isOn(child); break;
            case "w14:ligatures"_xml: property.Ligatures = valueOf(child, "w14:val") != "none"; break;
            case "w:position"_xml: setPosition(property, measure(valueOf(child), halfPoints)); break;
            case "w:vertAlign"_xml: setVerticalAlign(property, valueOf(child)); break;
            case "w:fitText"_xml: setFitText(reading, child, property); break;
            case "w:highlight"_xml:
                if (const auto color = highlightColor(valueOf(child))) {
                    property.Highlight = document.Colors.AddItem(*color);
                } else if (valueOf(child) == "none") {
                    property.Highlight = 0;
                }
                break;
            case "w:color"_xml:
                if (const Number color = OOXColorReader::parseReference(document.Colors, child); color.has_value())
                    property.Color = color;
                break;
            case "w:u"_xml:
                setAttributes(property, child);
                if (const auto color = RtfColor::fromHexString(valueOf(child, "w:color")))
                    property.UnderlineColor = document.Colors.AddItem(*color);
                break;
            case "w:bdr"_xml: property.Border = OOXBorderReader::Parse(document.Colors, child); break;
            case "w:shd"_xml: property.Shading = OOXShadingReader::Parse(document.Colors, child); break;
            case "w:sz"_xml:
            case "w:szCs"_xml:
            case "w:kern"_xml: setAttributes(property, child, halfPoints); break;
            default: setAttributes(property, child); break;
        }
    }
}

void OOXRunFontsReader::Parse(DocxReading& reading, pugi::xml_node node, RtfCharProperty& property) {
    struct Source {
        const char* name;
        const char* theme;
    };
    const auto setFont = [&](Number& font, std::initializer_list<Source> sources) {
        for (const Source& source : sources) {
            const auto theme = reading.themeFonts.find(std::string(valueOf(node, source.theme)));
            const std::string_view name =
                theme != reading.themeFonts.end() ? theme->second : valueOf(node, source.name);
            if (name.empty()) continue;
            font = addFont(reading.document.Fonts, name);
            return;
        }
    };
    setFont(property.Font, {{"w:ascii", "w:asciiTheme"}, {"w:hAnsi", "w:hAnsiTheme"}});
    setFont(property.EastAsianFont, {{"w:eastAsia", "w:eastAsiaTheme"}});
    setFont(property.ComplexFont, {{"w:cs", "w:cstheme"}});
    if (node.attribute("w:hint")) property.EastAsianSigns = valueOf(node, "w:hint") == "eastAsia";
}

}  // namespace folioport::document
