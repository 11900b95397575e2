#include <algorithm>

#include "document/docxwriter/properties/properties.h"
#include "document/model/FieldTable.h"
#include "document/model/cells/tableFields.h"

namespace folioport::document {
namespace {

constexpr std::string_view tableSequence[] = {"w:tblpPr",
                                              "w:tblOverlap",
                                              "w:bidiVisual",
                                              "w:tblW",
                                              "w:jc",
                                              "w:tblCellSpacing",
                                              "w:tblInd",
                                              "w:tblBorders/w:top",
                                              "w:tblBorders/w:left",
                                              "w:tblBorders/w:bottom",
                                              "w:tblBorders/w:right",
                                              "w:tblBorders/w:insideH",
                                              "w:tblBorders/w:insideV",
                                              "w:shd",
                                              "w:tblLayout",
                                              "w:tblCellMar/w:top",
                                              "w:tblCellMar/w:left",
                                              "w:tblCellMar/w:bottom",
                                              "w:tblCellMar/w:right"};
static_assert(Children::covers(tableSequence, tableFields));

constexpr std::string_view rowSequence[] = {"w:gridBefore", "w:gridAfter", "w:wBefore",   "w:wAfter",
                                            "w:cantSplit",  "w:trHeight",  "w:tblHeader", "w:jc"};
static_assert(Children::covers(rowSequence, ownRowFields));

constexpr std::string_view cellSequence[] = {"w:tcW",
                                             "w:gridSpan",
                                             "w:vMerge",
                                             "w:tcBorders/w:top",
                                             "w:tcBorders/w:left",
                                             "w:tcBorders/w:bottom",
                                             "w:tcBorders/w:right",
                                             "w:tcBorders/w:insideH",
                                             "w:tcBorders/w:insideV",
                                             "w:tcBorders/w:tl2br",
                                             "w:tcBorders/w:tr2bl",
                                             "w:shd",
                                             "w:noWrap",
                                             "w:tcMar/w:top",
                                             "w:tcMar/w:left",
                                             "w:tcMar/w:bottom",
                                             "w:tcMar/w:right",
                                             "w:textDirection",
                                             "w:tcFitText",
                                             "w:vAlign",
                                             "w:hideMark"};
static_assert(Children::covers(cellSequence, cellFields));

void setWidth(Children& children, std::string_view child, Number width, Number unit) {
    if (!width.has_value() || width < 0) return;
    if (unit == TableUnit::FiftiethsOfPercent) {
        children.set(child, "w:w", *width);
        children.set(child, "w:type", "pct");
    } else if (unit == TableUnit::Twips) {
        children.set(child, "w:w", *width);
        children.set(child, "w:type", "dxa");
    }
}

// Only a length counts for margins and spacings.
void setLength(Children& children, std::string_view child, Number length, Number unit) {
    if (unit == TableUnit::Twips) setWidth(children, child, length, unit);
}

void setMargins(Children& children, const std::string& wrapper, const auto& property) {
    setLength(children, wrapper + "w:top", property.MarginTop, property.MarginTopUnit);
    setLength(children, wrapper + "w:left", property.MarginLeft, property.MarginLeftUnit);
    setLength(children, wrapper + "w:bottom", property.MarginBottom, property.MarginBottomUnit);
    setLength(children, wrapper + "w:right", property.MarginRight, property.MarginRightUnit);
}

void setTableBorders(Children& children, const RtfTableProperty& property, const RtfColorTable& colors) {
    for (const BorderField<RtfTableProperty>& border : tableBorders)
        setBorder(children, "w:tblBorders/" + std::string(border.element), property.*border.member, colors);
}

}  // namespace

std::string tableProperties(const RtfDocument& document, const RtfTableProperty& property) {
    Children children(tableSequence);
    children.setFields(property);
    if (!property.AutoFit.has_value()) children.set("w:tblLayout", "w:type", "fixed");
    setWidth(children, "w:tblW", property.Width, property.WidthUnit);
    children.set("w:tblW", "w:w", 0);
    children.set("w:tblW", "w:type", "auto");
    if (property.Indent.has_value() && property.IndentUnit == TableUnit::Twips) {
        children.set("w:tblInd", "w:w", *property.Indent);
        children.set("w:tblInd", "w:type", "dxa");
    }
    setLength(children, "w:tblCellSpacing", property.SpacingBottom, property.SpacingBottomUnit);
    setMargins(children, "w:tblCellMar/", property);
    setTableBorders(children, property, document.Colors);
    setShading(children, property.Shading, document.Colors);
    return children.text();
}

std::string rowExceptions(const RtfDocument& document, const RtfRowProperty& row, const RtfTableProperty& table) {
    const auto isTables = [&](const BorderField<RtfTableProperty>& border) {
        return row.*border.member == table.*border.member;
    };
    if (std::ranges::all_of(tableBorders, isTables)) return {};
    Children children(tableSequence);
    setTableBorders(children, row, document.Colors);
    return children.text();
}

std::string rowProperties(const RtfRowProperty& property) {
    Children children(rowSequence);
    children.setFields(property, ownRowFields);
    if (const std::string_view side = nameOf(rowAlignments, property.RowAlignment); !side.empty())
        children.set("w:jc", side);
    if (const std::int64_t height = property.Height.value_or(0); height != 0) {
        children.set("w:trHeight", std::abs(height));
        children.set("w:trHeight", "w:hRule", height > 0 ? "atLeast" : "exact");
    }
    setWidth(children, "w:wBefore", property.WidthBefore, property.WidthBeforeUnit);
    setWidth(children, "w:wAfter", property.WidthAfter, property.WidthAfterUnit);
    return children.text();
}

std::string cellProperties(const RtfDocument& document, const RtfCellProperty& property) {
    Children children(cellSequence);
    children.setFields(property);
    if (property.VMergeFirst.isOn()) {
        children.set("w:vMerge", "restart");
    } else if (property.VMerged.isOn()) {
        children.set("w:vMerge", "continue");
    }
    setWidth(children, "w:tcW", property.Width, property.WidthUnit);
    setMargins(children, "w:tcMar/", property);
    for (const BorderField<RtfCellProperty>& border : cellBorders)
        setBorder(children, "w:tcBorders/" + std::string(border.element), property.*border.member, document.Colors);
    setShading(children, property.Shading, document.Colors);
    return children.text();
}

}  // namespace folioport::document
