#include "document/docxreader/properties/OOXTablePropertyReader.h"

#include <array>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXColorReader.h"
#include "document/docxreader/properties/OOXConditionalFormatReader.h"
#include "document/model/cells/tableFields.h"

namespace folioport::document {
namespace {

template <class Record>
struct SideFields {
    Number Record::*value;
    Number Record::*unit;
    std::string_view name;
    std::string_view otherName;
};

template <class Record>
constexpr auto margins = std::to_array<SideFields<Record>>({
    {&Record::MarginTop, &Record::MarginTopUnit, "w:top", ""},
    {&Record::MarginLeft, &Record::MarginLeftUnit, "w:left", "w:start"},
    {&Record::MarginBottom, &Record::MarginBottomUnit, "w:bottom", ""},
    {&Record::MarginRight, &Record::MarginRightUnit, "w:right", "w:end"},
});
constexpr auto tableSpacings = std::to_array<SideFields<RtfTableProperty>>({
    {&RtfTableProperty::SpacingTop, &RtfTableProperty::SpacingTopUnit, "", ""},
    {&RtfTableProperty::SpacingLeft, &RtfTableProperty::SpacingLeftUnit, "", ""},
    {&RtfTableProperty::SpacingBottom, &RtfTableProperty::SpacingBottomUnit, "", ""},
    {&RtfTableProperty::SpacingRight, &RtfTableProperty::SpacingRightUnit, "", ""},
});

// Only lengths: margins in percent have no meaning.
template <class Record>
void readMargins(pugi::xml_node node, Record& property) {
    for (const pugi::xml_node child : node.children()) {
        const TableWidth width = TableWidth::Parse(child);
        if (!width.isTwips()) continue;
        for (const auto& side : margins<Record>) {
            if (side.name != child.name() && side.otherName != child.name()) continue;
            property.*side.value = width.value;
            property.*side.unit = width.unit;
        }
    }
}

void setWidth(pugi::xml_node node, Number& value, Number& unit) {
    const TableWidth width = TableWidth::Parse(node);
    if (!width.unit.has_value()) return;
    value = width.value;
    unit = width.unit;
}

void readMerge(pugi::xml_node node, Number& first, Number& following) {
    (valueOf(node) == "restart" ? first : following) = 1;
}

}  // namespace

TableWidth TableWidth::Parse(pugi::xml_node node) {
    const std::string_view text = valueOf(node, "w:w");
    const std::string_view type = valueOf(node, "w:type");
    const Number value = measure(text);
    if (!value.has_value()) return {};
    if (text.ends_with('%')) return {*value * 50, TableUnit::FiftiethsOfPercent};
    if (type == "pct") return {value, TableUnit::FiftiethsOfPercent};
    if (type == "dxa" || type.empty()) return {value, TableUnit::Twips};
    return {};
}

void OOXTablePropertyReader::Parse(const DocxReading& reading, pugi::xml_node node, RtfTableProperty& property) {
    RtfColorTable& colors = reading.document.Colors;
    for (const pugi::xml_node child : node.children()) {
        switch (xmlName(child)) {
            case "w:tblInd"_xml:
                if (const TableWidth indent = TableWidth::Parse(child); indent.isTwips()) {
                    property.Indent = property.LeftEdge = indent.value;
                    property.IndentUnit = indent.unit;
                }
                break;
            case "w:jc"_xml: setAlignment(property, child); break;
            case "w:tblOverlap"_xml: property.NoOverlap = valueOf(child) != "overlap"; break;
            case "w:tblpPr"_xml: OOXTablePositionReader::Parse(child, property); break;
            case "w:tblBorders"_xml: OOXBorderReader::parseAll(colors, child, property, tableBorders); break;
            case "w:shd"_xml: property.Shading = OOXShadingReader::Parse(colors, child); break;
            case "w:tblCellMar"_xml: readMargins(child, property); break;
            case "w:tblCellSpacing"_xml:
                if (const TableWidth spacing = TableWidth::Parse(child); spacing.isTwips()) {
                    for (const auto& side : tableSpacings) {
                        property.*side.value = spacing.value;
                        property.*side.unit = spacing.unit;
                    }
                }
                break;
            case "w:tblLook"_xml: OOXTableLookReader::Parse(child, property); break;
            case "w:tblStyleRowBandSize"_xml: property.RowBandSize = measure(valueOf(child)); break;
            case "w:tblStyleColBandSize"_xml: property.ColumnBandSize = measure(valueOf(child)); break;
            case "w:tblW"_xml: setWidth(child, property.Width, property.WidthUnit); break;
            default: setAttributes(property, child); break;
        }
    }
}

void OOXTablePositionReader::Parse(pugi::xml_node node, RtfTableProperty& property) {
    const Number verticalAlign = property.VerticalAlign;
    setAttributes(property, node);
    if (valueOf(node, "w:tblpYSpec") == "inline") property.VerticalAlign = verticalAlign;  // tables have none
}

void OOXRowPropertyReader::Parse(pugi::xml_node node, RtfRowProperty& property) {
    for (const pugi::xml_node child : node.children()) {
        switch (xmlName(child)) {
            case "w:jc"_xml: setAlignment(property, child); break;
            case "w:trHeight"_xml:
                if (const Number height = measure(valueOf(child)); height.has_value())
                    property.Height = valueOf(child, "w:hRule") == "exact" ? -*height : *height;
                break;
            case "w:wBefore"_xml: setWidth(child, property.WidthBefore, property.WidthBeforeUnit); break;
            case "w:wAfter"_xml: setWidth(child, property.WidthAfter, property.WidthAfterUnit); break;
            default: setAttributes(property, child); break;
        }
    }
}

void OOXCellPropertyReader::Parse(const DocxReading& reading, pugi::xml_node node, RtfCellProperty& property) {
    RtfColorTable& colors = reading.document.Colors;
    for (const pugi::xml_node child : node.children()) {
        switch (xmlName(child)) {
            case "w:hMerge"_xml:
                if (!valueOf(child).empty()) readMerge(child, property.MergeFirst, property.Merged);
                break;
            case "w:vMerge"_xml: readMerge(child, property.VMergeFirst, property.VMerged); break;
            case "w:tcMar"_xml: readMargins(child, property); break;
            case "w:tcW"_xml: setWidth(child, property.Width, property.WidthUnit); break;
            case "w:tcBorders"_xml: OOXBorderReader::parseAll(colors, child, property, cellBorders); break;
            case "w:shd"_xml: property.Shading = OOXShadingReader::Parse(colors, child); break;
            default: setAttributes(property, child); break;
        }
    }
}

}  // namespace folioport::document
