/*
 * Ties the properties of tables, rows and cells to their RTF words and their WordprocessingML
 * names, in lists built at compile time. The code lists translate the numbers of enumerated
 * properties, the field lists point to the members that hold them, and the FieldTable
 * specialisations make a list reachable by the type of its record. A row's list is put together
 * from its own fields and those of the table. Borders and style conditions have lists of their
 * own, since their members are not plain numbers.
 */
#pragma once

#include <algorithm>
#include <array>

#include "document/model/FieldTable.h"
#include "document/model/cells/RtfTableProperty.h"

namespace folioport::document {

// An entry holds the number kept in the record, the RTF word and the XML value. The formats differ
// in their terms: anchor 3 is tphcol, the column, in RTF but "text" in XML.
inline constexpr Code tableHorizontalAnchors[] = {{1, "tphmrg", "margin"}, {2, "tphpg", "page"}, {3, "tphcol", "text"}};
// These numbers go with HorizontalAlign alone. The vertical list numbers its places differently: 3
// is outside here and bottom there.
inline constexpr Code tableHorizontalAligns[] = {{1, "tposxc", "center"},
                                                 {2, "tposxi", "inside"},
                                                 {3, "tposxo", "outside"},
                                                 {4, "tposxl", "left"},
                                                 {5, "tposxr", "right"}};
// As with the horizontal anchors, "text" in XML stands for the nearest surroundings, which RTF
// calls the paragraph in tpvpara.
inline constexpr Code tableVerticalAnchors[] = {{1, "tpvmrg", "margin"}, {2, "tpvpg", "page"}, {3, "tpvpara", "text"}};
// The vertical list has an entry more than the horizontal one, for "inline", so a number taken
// from one list must not be looked up in the other.
inline constexpr Code tableVerticalAligns[] = {{1, "tposyt", "top"},     {2, "tposyil", "inline"},
                                               {3, "tposyb", "bottom"},  {4, "tposyc", "center"},
                                               {5, "tposyin", "inside"}, {6, "tposyout", "outside"}};
// The numbers must agree with RowAlignmentCode, where right comes before centre: 2 is trqr and 3
// is trqc.
inline constexpr Code rowAlignments[] = {{1, "trql", "left"}, {2, "trqr", "right"}, {3, "trqc", "center"}};
// Here 0 is a real value, fixed columns, and differs from an AutoFit that is unset. Code that
// tests the number for zero to see whether it is set would lose fixed layouts.
inline constexpr Code tableLayouts[] = {{0, "", "fixed"}, {1, "", "autofit"}};
// The member says that overlap is forbidden, so the sense turns round: 1 is written as "never" and
// 0 as "overlap".
inline constexpr Code tableOverlaps[] = {{1, "", "never"}, {0, "", "overlap"}};

/// A width and its unit make one element together, so neither is a plain field.
inline constexpr auto tableFields = std::to_array<Field<RtfTableProperty>>({
    flag(&RtfTableProperty::RightToLeft, "taprtl").onOff("w:bidiVisual"),
    value(&RtfTableProperty::AutoFit, "trautofit", tableLayouts).name("w:tblLayout", "w:type"),
    value(&RtfTableProperty::CellGap, "trgaph"),
    value(&RtfTableProperty::Indent, "tblind"),
    value(&RtfTableProperty::IndentUnit, "tblindtype"),
    value(&RtfTableProperty::WrapLeft, "tdfrmtxtLeft").number("w:tblpPr", "w:leftFromText"),
    value(&RtfTableProperty::WrapRight, "tdfrmtxtRight").number("w:tblpPr", "w:rightFromText"),
    value(&RtfTableProperty::WrapTop, "tdfrmtxtTop").number("w:tblpPr", "w:topFromText"),
    value(&RtfTableProperty::WrapBottom, "tdfrmtxtBottom").number("w:tblpPr", "w:bottomFromText"),
    field(&RtfTableProperty::NoOverlap, Rule::Flag, "tabsnoovrlp", tableOverlaps).name("w:tblOverlap"),
    choice(&RtfTableProperty::HorizontalAnchor, tableHorizontalAnchors).name("w:tblpPr", "w:horzAnchor"),
    value(&RtfTableProperty::X, "tposx").number("w:tblpPr", "w:tblpX"),
    choice(&RtfTableProperty::HorizontalAlign, tableHorizontalAligns).name("w:tblpPr", "w:tblpXSpec"),
    choice(&RtfTableProperty::VerticalAnchor, tableVerticalAnchors).name("w:tblpPr", "w:vertAnchor"),
    value(&RtfTableProperty::Y, "tposy").number("w:tblpPr", "w:tblpY"),
    choice(&RtfTableProperty::VerticalAlign, tableVerticalAligns).name("w:tblpPr", "w:tblpYSpec"),
    value(&RtfTableProperty::LeftEdge, "trleft"),
    value(&RtfTableProperty::MarginLeft, "trpaddl"),
    value(&RtfTableProperty::MarginRight, "trpaddr"),
    value(&RtfTableProperty::MarginTop, "trpaddt"),
    value(&RtfTableProperty::MarginBottom, "trpaddb"),
    value(&RtfTableProperty::MarginLeftUnit, "trpaddfl"),
    value(&RtfTableProperty::MarginRightUnit, "trpaddfr"),
    value(&RtfTableProperty::MarginTopUnit, "trpaddft"),
    value(&RtfTableProperty::MarginBottomUnit, "trpaddfb"),
    value(&RtfTableProperty::SpacingBottom, "trspdb"),
    value(&RtfTableProperty::SpacingLeft, "trspdl"),
    value(&RtfTableProperty::SpacingRight, "trspdr"),
    value(&RtfTableProperty::SpacingTop, "trspdt"),
    value(&RtfTableProperty::SpacingBottomUnit, "trspdfb"),
    value(&RtfTableProperty::SpacingLeftUnit, "trspdfl"),
    value(&RtfTableProperty::SpacingRightUnit, "trspdfr"),
    value(&RtfTableProperty::SpacingTopUnit, "trspdft"),
    choice(&RtfTableProperty::RowAlignment, rowAlignments).name("w:jc"),
    value(&RtfTableProperty::Width, "trwWidth"),
    field(&RtfTableProperty::WidthUnit, Rule::Unit, "trftsWidth"),
    field(&RtfTableProperty::Style, Rule::ReadValue, "ts"),
    flag(&RtfTableProperty::LookHeaderRows, "tbllkhdrrows"),
    flag(&RtfTableProperty::LookLastRow, "tbllklastrow"),
    flag(&RtfTableProperty::LookHeaderColumns, "tbllkhdrcols"),
    flag(&RtfTableProperty::LookLastColumn, "tbllklastcol"),
    flag(&RtfTableProperty::LookNoRowBand, "tbllknorowband"),
    flag(&RtfTableProperty::LookNoColumnBand, "tbllknocolband"),
    value(&RtfTableProperty::RowBandSize, "tscbandsh"),
    value(&RtfTableProperty::ColumnBandSize, "tscbandsv"),
});
// The specialisation has to be declared before any code that would instantiate FieldTable for this
// record, so code that uses it should include this header.
template <>
struct FieldTable<RtfTableProperty> : TableOf<tableFields> {};

// The last two entries are the lines between cells, not sides of the table: BorderVertical goes
// with insideV and BorderHorizontal with insideH.
inline constexpr auto tableBorders = std::to_array<BorderField<RtfTableProperty>>({
    {&RtfTableProperty::BorderLeft, "trbrdrl", "w:left"},
    {&RtfTableProperty::BorderRight, "trbrdrr", "w:right"},
    {&RtfTableProperty::BorderTop, "trbrdrt", "w:top"},
    {&RtfTableProperty::BorderBottom, "trbrdrb", "w:bottom"},
    {&RtfTableProperty::BorderVertical, "trbrdrv", "w:insideV"},
    {&RtfTableProperty::BorderHorizontal, "trbrdrh", "w:insideH"},
});

/// What a row has beside the properties of its table.
inline constexpr auto ownRowFields = std::to_array<Field<RtfRowProperty>>({
    value(&RtfRowProperty::RowIndex, "irow"),
    value(&RtfRowProperty::BandIndex, "irowband"),
    flag(&RtfRowProperty::LastRow, "lastrow"),
    flag(&RtfRowProperty::Header, "trhdr").onOff("w:tblHeader"),
    flag(&RtfRowProperty::KeepTogether, "trkeep").onOff("w:cantSplit"),
    value(&RtfRowProperty::Height, "trrh"),
    value(&RtfRowProperty::WidthBefore, "trwWidthB"),
    field(&RtfRowProperty::WidthBeforeUnit, Rule::Unit, "trftsWidthB"),
    value(&RtfRowProperty::WidthAfter, "trwWidthA"),
    field(&RtfRowProperty::WidthAfterUnit, Rule::Unit, "trftsWidthA"),
    field(&RtfRowProperty::GridBefore).number("w:gridBefore"),
    field(&RtfRowProperty::GridAfter).number("w:gridAfter"),
});

/// The whole definition of a row, as RTF has it.
inline constexpr auto rowFields = [] {
    // The size follows from both lists, so a field added to either one reaches the rows without a
    // change here.
    std::array<Field<RtfRowProperty>, ownRowFields.size() + tableFields.size()> fields{};
    // The copy returns the place behind the last own field. With twelve own fields, the table's
    // fields start at index 12.
    auto next = std::ranges::copy(ownRowFields, fields.begin()).out;
    // Field of the table and Field of the row are unrelated types, so each entry is rebuilt from
    // its parts. The member pointer converts by itself, because RtfRowProperty derives from
    // RtfTableProperty. A part added to Field has to be passed on here too.
    for (const Field<RtfTableProperty>& field : tableFields)
        *next++ = {field.member, field.rule, field.word, field.codes, field.xml, field.element, field.attribute};
    // The lambda is called on the spot to initialise a constexpr variable, so writing past the end
    // of the array would fail to compile.
    return fields;
}();
// A specialisation for the base does not serve the derived type, so rows need this one although
// they inherit the table's members.
template <>
struct FieldTable<RtfRowProperty> : TableOf<rowFields> {};

// The numbers follow VerticalAlignCode, with centre as 2. In rowAlignments centre is 3, so the two
// sets of codes can't be mixed.
inline constexpr Code cellVerticalAligns[] = {
    {1, "clvertalt", "top"}, {2, "clvertalc", "center"}, {3, "clvertalb", "bottom"}};
// The numbers follow TextFlowCode. 4 and 5 are the upright forms of 1 and 2: lrTb becomes lrTbV
// and tbRl becomes tbRlV. btLr has no such form here.
inline constexpr Code cellTextFlows[] = {{1, "cltxlrtb", "lrTb"},
                                         {2, "cltxtbrl", "tbRl"},
                                         {3, "cltxbtlr", "btLr"},
                                         {4, "cltxlrtbv", "lrTbV"},
                                         {5, "cltxtbrlv", "tbRlV"}};

/// `\cellx` ends a definition; its writer puts it last. Word processors take `\clpadl` for the top margin and `\clpadt`
/// for the left one, against the names.
inline constexpr auto cellFields = std::to_array<Field<RtfCellProperty>>({
    flag(&RtfCellProperty::MergeFirst, "clmgf"),
    flag(&RtfCellProperty::Merged, "clmrg"),
    flag(&RtfCellProperty::VMergeFirst, "clvmgf"),
    flag(&RtfCellProperty::VMerged, "clvmrg"),
    flag(&RtfCellProperty::FitText, "clFitText").onOff("w:tcFitText"),
    flag(&RtfCellProperty::NoWrap, "clNoWrap").onOff("w:noWrap"),
    value(&RtfCellProperty::MarginLeftUnit, "clpadft"),
    value(&RtfCellProperty::MarginLeft, "clpadt"),
    value(&RtfCellProperty::MarginRightUnit, "clpadfr"),
    value(&RtfCellProperty::MarginRight, "clpadr"),
    value(&RtfCellProperty::MarginTopUnit, "clpadfl"),
    value(&RtfCellProperty::MarginTop, "clpadl"),
    value(&RtfCellProperty::MarginBottomUnit, "clpadfb"),
    value(&RtfCellProperty::MarginBottom, "clpadb"),
    value(&RtfCellProperty::SpacingLeftUnit, "clspfl"),
    value(&RtfCellProperty::SpacingLeft, "clspl"),
    value(&RtfCellProperty::SpacingRightUnit, "clspfr"),
    value(&RtfCellProperty::SpacingRight, "clspr"),
    value(&RtfCellProperty::SpacingTopUnit, "clspft"),
    value(&RtfCellProperty::SpacingTop, "clspt"),
    value(&RtfCellProperty::SpacingBottomUnit, "clspfb"),
    value(&RtfCellProperty::SpacingBottom, "clspb"),
    flag(&RtfCellProperty::HideMark, "clhidemark").onOff("w:hideMark"),
    choice(&RtfCellProperty::VerticalAlign, cellVerticalAligns).name("w:vAlign"),
    choice(&RtfCellProperty::TextFlow, cellTextFlows).name("w:textDirection"),
    value(&RtfCellProperty::Width, "clwWidth"),
    field(&RtfCellProperty::WidthUnit, Rule::Unit, "clftsWidth"),
    field(&RtfCellProperty::RightEdge),
    field(&RtfCellProperty::GridSpan).number("w:gridSpan"),
});
// GridSpan is listed with an XML name only. For tables that give right edges instead,
// RtfTable::CalculateGrid works the span out: a cell that ends at column 3, after 1 used column,
// spans 2.
template <>
struct FieldTable<RtfCellProperty> : TableOf<cellFields> {};

// The diagonals need care. BorderDiagonalDown runs from the top left and so is tl2br;
// BorderDiagonalUp runs from the bottom left, which is the same line that tr2bl names from its
// other end.
inline constexpr auto cellBorders = std::to_array<BorderField<RtfCellProperty>>({
    {&RtfCellProperty::BorderDiagonalDown, "cldglu", "w:tl2br"},
    {&RtfCellProperty::BorderDiagonalUp, "cldgll", "w:tr2bl"},
    {&RtfCellProperty::BorderLeft, "clbrdrl", "w:left"},
    {&RtfCellProperty::BorderTop, "clbrdrt", "w:top"},
    {&RtfCellProperty::BorderRight, "clbrdrr", "w:right"},
    {&RtfCellProperty::BorderBottom, "clbrdrb", "w:bottom"},
    {&RtfCellProperty::BorderInsideH, "", "w:insideH"},
    {&RtfCellProperty::BorderInsideV, "", "w:insideV"},
});

/// A condition of a table style: its RTF word, its attribute of w:cnfStyle, and the w:type of the format that it
/// selects.
struct ConditionField {
    // A pointer to the flag lets one loop read or set the conditions of any CellConditionFlags,
    // with no branch for each name.
    bool CellConditionFlags::*member;
    // In RTF the corners are named by compass points: TopLeftCell is tscnwcell, the north-west.
    std::string_view word;
    // In XML the corners are named by row and column instead, so TopRightCell is
    // w:firstRowLastColumn.
    std::string_view attribute;
    // Bands are counted from 1 here, and "Vert" means bands of columns. With a header column and
    // band size 1, column 1 gives (1 - 1) / 1 % 2 == 0 in Bands::isOdd, so it is odd and takes
    // band1Vert; column 2 takes band2Vert.
    std::string_view type;
};

/// In the order in which the formats are laid over one another, as `RtfTableStyle::Condition`.
inline constexpr auto conditionFields = std::to_array<ConditionField>({
    {&CellConditionFlags::OddColumnBand, "tscbandvertodd", "w:oddVBand", "band1Vert"},
    {&CellConditionFlags::EvenColumnBand, "tscbandverteven", "w:evenVBand", "band2Vert"},
    {&CellConditionFlags::OddRowBand, "tscbandhorzodd", "w:oddHBand", "band1Horz"},
    {&CellConditionFlags::EvenRowBand, "tscbandhorzeven", "w:evenHBand", "band2Horz"},
    {&CellConditionFlags::LastColumn, "tsclastcol", "w:lastColumn", "lastCol"},
    {&CellConditionFlags::FirstColumn, "tscfirstcol", "w:firstColumn", "firstCol"},
    {&CellConditionFlags::LastRow, "tsclastrow", "w:lastRow", "lastRow"},
    {&CellConditionFlags::FirstRow, "tscfirstrow", "w:firstRow", "firstRow"},
    {&CellConditionFlags::TopLeftCell, "tscnwcell", "w:firstRowFirstColumn", "nwCell"},
    {&CellConditionFlags::TopRightCell, "tscnecell", "w:firstRowLastColumn", "neCell"},
    {&CellConditionFlags::BottomLeftCell, "tscswcell", "w:lastRowFirstColumn", "swCell"},
    {&CellConditionFlags::BottomRightCell, "tscsecell", "w:lastRowLastColumn", "seCell"},
});

}  // namespace folioport::document
