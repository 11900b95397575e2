#include "document/docxreader/parts/OOXStyleTableReader.h"

#include <algorithm>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXParagraphPropertyReader.h"
#include "document/docxreader/properties/OOXRunPropertyReader.h"
#include "document/docxreader/properties/OOXTablePropertyReader.h"
#include "document/model/cells/tableFields.h"
#include "document/model/tables/styleFields.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

void readCharacters(DocxReading& reading, pugi::xml_node node, RtfCharStyle& style) {
    OOXRunPropertyReader::Parse(reading, node.child("w:rPr"), style.CharProperty, OOXRunPropertyReader::InDefinition);
}

void readParagraphs(DocxReading& reading, pugi::xml_node node, RtfParagraphStyle& style) {
    readCharacters(reading, node, style);
    OOXParagraphPropertyReader::Parse(reading, node.child("w:pPr"), style.ParagraphProperty, style.StyleId);
}

void readTableParts(DocxReading& reading, pugi::xml_node node, RtfTableStyle& style) {
    readParagraphs(reading, node, style);
    OOXTablePropertyReader::Parse(reading, node.child("w:tblPr"), style.TableProperty);
    OOXRowPropertyReader::Parse(node.child("w:trPr"), style.RowProperty);
    OOXCellPropertyReader::Parse(reading, node.child("w:tcPr"), style.CellProperty);
}

void readTables(DocxReading& reading, pugi::xml_node node, RtfTableStyle& style) {
    readTableParts(reading, node, style);
    for (const pugi::xml_node part : node.children("w:tblStylePr")) {
        for (std::size_t i = 0; i < conditionFields.size(); ++i) {
            if (conditionFields[i].type != valueOf(part, "w:type")) continue;
            auto format = std::make_shared<RtfTableStyle>();
            readTableParts(reading, part, *format);
            style.Conditions[i] = std::move(format);
        }
    }
}

void readNames(pugi::xml_node node, Number number, RtfStyle& style) {
    style.StyleNumber = number;
    style.StyleId = valueOf(node, "w:styleId");
    for (const pugi::xml_node child : node.children()) {
        if (std::string_view(child.name()) == "w:name") {
            style.Name = valueOf(child);
        } else {
            setAttributes(style, child);
        }
    }
}

// A style that names only a level, or list 0, speaks of the list of the style below it, which has indents for each
// level.
void readLevelOfBase(DocxReading& reading, pugi::xml_node node) {
    const pugi::xml_node properties = node.child("w:pPr");
    const pugi::xml_node numbering = properties.child("w:numPr");
    if (!numbering || measure(valueOf(numbering.child("w:numId"))).isOn()) return;
    RtfStyleTable& styles = reading.document.Styles;
    const RtfStyle* named = styles.GetStyleByName(valueOf(node, "w:styleId"));
    RtfParagraphStyle* style = named ? styles.edit<RtfParagraphStyle>(named->StyleNumber) : nullptr;
    if (!style) return;
    RtfParagraphProperty property;
    constexpr int deepest = 64;
    const RtfParagraphStyle* base = style;
    for (int i = 0; i < deepest && base && !property.ListOverride.has_value(); ++i) {
        base = styles.edit<RtfParagraphStyle>(base->BasedOn);
        if (base) property.ListOverride = base->ParagraphProperty.ListOverride;
    }
    OOXParagraphPropertyReader::Parse(reading, properties, property, style->StyleId);
    style->ParagraphProperty = std::move(property);
}

bool isKoreanFont(std::string_view name) {
    constexpr std::string_view families[] = {"Malgun Gothic", "Batang", "Dotum", "Gulim", "Gungsuh"};
    const auto isHangul = [](char32_t character) { return character >= 0xAC00 && character < 0xD7A4; };
    return std::ranges::any_of(families, [&](std::string_view family) { return name.starts_with(family); }) ||
           (!name.empty() && isHangul(takeCharacter(name)));
}

// Where a document brings no usual style, Word takes its own. The Korean one breaks lines within words, and leaves no
// room between scripts. Styles that are based on the missing one don't get that.
void addKoreanStyle(DocxReading& reading) {
    const RtfDocument& document = reading.document;
    const RtfFont* font = document.Fonts.GetFont(document.DefaultCharProperty.EastAsianFont);
    if (reading.defaultParagraphStyle.has_value() || !font || !isKoreanFont(font->Name)) return;
    RtfParagraphStyle style;
    style.StyleNumber = reading.defaultParagraphStyle = usualStyleNumber;
    style.StyleId = style.Name = "Normal";
    style.ParagraphProperty.NoWordWrap = 1;
    style.ParagraphProperty.AutoSpaceLetters = style.ParagraphProperty.AutoSpaceDigits = 0;
    reading.document.Styles.AddItem(std::move(style));
}

// `usual` is the style that holds where none of this kind is named.
template <class Style>
Style readStyle(DocxReading& reading, pugi::xml_node node, void (*readProperties)(DocxReading&, pugi::xml_node, Style&),
                Number& usual) {
    Style style;
    readNames(node, reading.document.Styles.size() + 1, style);
    readProperties(reading, node, style);
    const std::string_view marked = valueOf(node, "w:default");
    const bool isDefault = !marked.empty() && marked != "f" && isOn(marked);
    if (isDefault && !usual.has_value()) {
        if (std::is_same_v<Style, RtfParagraphStyle>) style.StyleNumber = usualStyleNumber;
        usual = style.StyleNumber;
    }
    return style;
}

}  // namespace

void OOXStyleTableReader::Parse(DocxReading& reading, pugi::xml_node root) {
    OOXDocDefaultsReader::Parse(reading, root.child("w:docDefaults"));
    RtfStyleTable& styles = reading.document.Styles;
    for (const pugi::xml_node child : root.children("w:style"))
        if (auto style = OOXStyleReader::Parse(reading, child)) styles.AddItem(std::move(*style));
    for (const pugi::xml_node child : root.children("w:style")) OOXStyleLinksReader::Parse(styles, child);
    for (const pugi::xml_node child : root.children("w:style")) readLevelOfBase(reading, child);
    addKoreanStyle(reading);
}

void OOXDocDefaultsReader::Parse(DocxReading& reading, pugi::xml_node node) {
    const pugi::xml_node runs = node.child("w:rPrDefault").child("w:rPr");
    reading.document.Information.Language = valueOf(runs.child("w:lang"));
    reading.document.Information.EastAsianLanguage = valueOf(runs.child("w:lang"), "w:eastAsia");
    reading.document.Information.ComplexLanguage = valueOf(runs.child("w:lang"), "w:bidi");
    OOXRunPropertyReader::Parse(reading, runs, reading.document.DefaultCharProperty,
                                OOXRunPropertyReader::InDefinition);
    OOXParagraphPropertyReader::Parse(reading, node.child("w:pPrDefault").child("w:pPr"),
                                      reading.document.DefaultParagraphProperty);
}

std::optional<RtfStyleTable::Style> OOXStyleReader::Parse(DocxReading& reading, pugi::xml_node node) {
    switch (xmlName(node.attribute("w:type").value())) {
        case "character"_xml: return readStyle(reading, node, readCharacters, reading.defaultCharStyle);
        case "paragraph"_xml: return readStyle(reading, node, readParagraphs, reading.defaultParagraphStyle);
        case "table"_xml: return readStyle(reading, node, readTables, reading.defaultTableStyle);
        default: return std::nullopt;
    }
}

void OOXStyleLinksReader::Parse(RtfStyleTable& styles, pugi::xml_node node) {
    RtfStyle* style = styles.GetStyleByName(valueOf(node, "w:styleId"));
    if (!style) return;
    const auto numberOf = [&](const char* element) {
        const RtfStyle* other = styles.GetStyleByName(valueOf(node.child(element)));
        return other ? other->StyleNumber : Number();
    };
    style->BasedOn = numberOf("w:basedOn");
    style->Next = numberOf("w:next");
    style->Link = numberOf("w:link");
}

}  // namespace folioport::document
