#include "document/docxreader/properties/OOXParagraphPropertyReader.h"

#include <utility>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXColorReader.h"
#include "document/model/properties/paragraphFields.h"

namespace folioport::document {
namespace {

void setLength(Number& field, pugi::xml_node node, const char* attribute) {
    if (const Number length = measure(valueOf(node, attribute)); length.has_value()) field = length;
}

void readIndents(pugi::xml_node node, RtfParagraphProperty& property) {
    if (const Number hanging = measure(valueOf(node, "w:hanging")); hanging.has_value())
        property.FirstIndent = -*hanging;
    setLength(property.FirstIndent, node, "w:firstLine");
    // Two names for one thing.
    setLength(property.LeftIndent, node, "w:left");
    setLength(property.LeftIndent, node, "w:start");
    setLength(property.RightIndent, node, "w:right");
    setLength(property.RightIndent, node, "w:end");

    setLength(property.FirstIndentChars, node, "w:firstLineChars");
    if (const Number hanging = measure(valueOf(node, "w:hangingChars"));
        hanging.isOn() || (hanging == 0 && !node.attribute("w:firstLineChars")))
        property.FirstIndentChars = -*hanging;
    for (const char* name : {"w:leftChars", "w:startChars"}) setLength(property.StartIndentChars, node, name);
    for (const char* name : {"w:rightChars", "w:endChars"}) setLength(property.EndIndentChars, node, name);
}

void readSpacing(pugi::xml_node node, RtfParagraphProperty& property) {
    for (const pugi::xml_attribute attribute : node.attributes())
        setAttribute(property, node.name(), attribute.name(), attribute.value());
    const std::string_view rule = valueOf(node, "w:lineRule");
    const Number line = measure(valueOf(node, "w:line"));
    if (!line.has_value()) return;
    property.LineSpacing = rule == "exact" ? -*line : *line;
    property.LineSpacingMultiple = rule != "exact" && rule != "atLeast";
}

// With its list a paragraph loses the indents of its level, but not those that a style gave in their place.
void leaveList(const RtfDocument& document, RtfParagraphProperty& property) {
    const RtfListOverrideProperty* list = document.ListOverrides.GetList(property.ListOverride);
    const RtfListLevelProperty* level =
        list ? ListNumbers::levelOf(document, *list, property.ListLevel.value_or(0)) : nullptr;
    if (!level) return;
    const auto takeBack = [](Number& indent, Number ofLevel) {
        if (ofLevel.has_value() && indent.value_or(*ofLevel) == *ofLevel) indent = 0;
    };
    takeBack(property.FirstIndent, level->FirstIndent);
    takeBack(property.LeftIndent, level->LeftIndent);
}

// The list, and the indents and tab stops that its level gives.
void readNumbering(const DocxReading& reading, pugi::xml_node node, RtfParagraphProperty& property,
                   std::string_view styleId) {
    const Number listNumber = measure(valueOf(node.child("w:numId")));
    if (listNumber == 0) leaveList(reading.document, property);
    if (const Number level = measure(valueOf(node.child("w:ilvl"))); level.has_value()) property.ListLevel = level;
    if (listNumber.has_value()) property.ListOverride = listNumber;
    const RtfListOverrideProperty* list = reading.document.ListOverrides.GetList(property.ListOverride);
    if (!list) return;
    if (!property.ListLevel.has_value()) property.ListLevel = reading.listNumbers.levelOfStyle(list->ListId, styleId);
    const RtfListLevelProperty* level = ListNumbers::levelOf(reading.document, *list, *property.ListLevel);
    if (!level) return;
    if (level->FirstIndent.has_value()) property.FirstIndent = level->FirstIndent;
    if (level->LeftIndent.has_value()) property.LeftIndent = level->LeftIndent;
    property.Tabs.Merge(level->Tabs);
}

}  // namespace

void OOXParagraphPropertyReader::Parse(const DocxReading& reading, pugi::xml_node node, RtfParagraphProperty& property,
                                       std::string_view styleId) {
    RtfColorTable& colors = reading.document.Colors;
    for (const pugi::xml_node child : node.children()) {
        switch (xmlName(child)) {
            case "w:jc"_xml: setAlignment(property, child); break;
            case "w:ind"_xml: readIndents(child, property); break;
            case "w:spacing"_xml: readSpacing(child, property); break;
            case "w:numPr"_xml: readNumbering(reading, child, property, styleId); break;
            case "w:shd"_xml: property.Shading = OOXShadingReader::Parse(colors, child); break;
            case "w:pBdr"_xml: OOXBorderReader::parseAll(colors, child, property, paragraphBorders); break;
            case "w:framePr"_xml: OOXFramePropertyReader::Parse(child, property.Frame); break;
            case "w:tabs"_xml: OOXTabsReader::Parse(child, property.Tabs); break;
            default: setAttributes(property, child); break;
        }
    }
}

void OOXFramePropertyReader::Parse(pugi::xml_node node, RtfFrame& frame) {
    setAttributes(frame, node);
    const std::string_view rule = valueOf(node, "w:hRule");
    if (rule.empty() || !frame.Height.has_value()) return;
    frame.Height = rule == "auto" ? 0 : rule == "exact" ? -std::abs(*frame.Height) : std::abs(*frame.Height);
}

void OOXTabsReader::Parse(pugi::xml_node node, RtfTabs& tabs) {
    for (const pugi::xml_node child : node.children()) {
        RtfTab tab;
        setAttributes(tab, child);
        if (valueOf(child) == "end") tab.Kind = RtfTab::Right;
        tabs.Add(tab);
    }
}

}  // namespace folioport::document
