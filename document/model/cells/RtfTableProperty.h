#pragma once

#include <vector>

#include "document/model/Shared.h"
#include "document/model/cells/CellConditionFlags.h"
#include "document/model/properties/RtfBorder.h"
#include "document/model/properties/RtfShading.h"

namespace folioport::document {

/// Units of widths, margins and spacings.
enum class TableUnit { None = 0, Auto = 1, FiftiethsOfPercent = 2, Twips = 3 };

/// A length in twips; 0 when it is unset or has another unit.
inline std::int64_t twips(Number length, Number unit) {
    return unit == Number(TableUnit::Twips) ? length.value_or(0) : 0;
}

/// What holds for a whole table. Lengths are twips.
struct RtfTableProperty {
    enum RowAlignmentCode { Left = 1, Right, Centre };

    Number RightToLeft;
    Number AutoFit;  // 0 for fixed columns
    Number CellGap;  // half the space between cells
    Number Indent;
    Number IndentUnit;  // TableUnit, as all units below
    Number WrapLeft;    // distance of a floating table from the text
    Number WrapRight;
    Number WrapTop;
    Number WrapBottom;
    Number NoOverlap;         // 1: may not overlap another table
    Number HorizontalAnchor;  // codes of RtfFrame
    Number X;
    Number HorizontalAlign;
    Number VerticalAnchor;
    Number Y;
    Number VerticalAlign;
    /// As RTF measures it, from the left edge of the page's text: a table without indent has its first cell's text
    /// there, so its edge is minus the cell's margin.
    Number LeftEdge;
    Number MarginLeft;  // default margins of cells
    Number MarginRight;
    Number MarginTop;
    Number MarginBottom;
    Number MarginLeftUnit;
    Number MarginRightUnit;
    Number MarginTopUnit;
    Number MarginBottomUnit;
    Number SpacingBottom;  // default spacing of cells
    Number SpacingLeft;
    Number SpacingRight;
    Number SpacingTop;
    Number SpacingBottomUnit;
    Number SpacingLeftUnit;
    Number SpacingRightUnit;
    Number SpacingTopUnit;
    Number RowAlignment;  // RowAlignmentCode
    Number Width;
    Number WidthUnit;
    Number Style;           // number of a table style
    Number LookHeaderRows;  // which conditional formats of the style apply
    Number LookLastRow;
    Number LookHeaderColumns;
    Number LookLastColumn;
    Number LookNoRowBand;
    Number LookNoColumnBand;
    Number RowBandSize;
    Number ColumnBandSize;

    RtfBorder BorderLeft;
    RtfBorder BorderRight;
    RtfBorder BorderTop;
    RtfBorder BorderBottom;
    RtfBorder BorderVertical;
    RtfBorder BorderHorizontal;
    RtfShading Shading;

    /// What a table has that names nothing: cell margins of 108 twips left and right, no lines. A new record sets
    /// nothing, so that a style takes only what it names from the style that it is based on.
    void SetDefault();
    void Merge(const RtfTableProperty& upper);
    bool operator==(const RtfTableProperty&) const = default;
};

/// The place of the first cell's text, by which RTF and older documents measure a table's indent.
inline std::int64_t indentOf(const RtfTableProperty& table) {
    return table.LeftEdge.value_or(0) + twips(table.MarginLeft, table.MarginLeftUnit) -
           2 * twips(table.SpacingLeft, table.SpacingLeftUnit);
}

/// What holds for one cell.
struct RtfCellProperty {
    enum VerticalAlignCode { Top = 1, Centre, Bottom };
    enum TextFlowCode { LeftRightDown = 1, DownLeftwards, UpRightwards, LeftRightDownUpright, DownLeftwardsUpright };

    Number MergeFirst;
    Number Merged;  // with the cell before
    Number VMergeFirst;
    Number VMerged;  // with the cell above
    Number FitText;
    Number NoWrap;
    Number MarginLeftUnit;
    Number MarginLeft;
    Number MarginRightUnit;
    Number MarginRight;
    Number MarginTopUnit;
    Number MarginTop;
    Number MarginBottomUnit;
    Number MarginBottom;
    Number SpacingLeftUnit;
    Number SpacingLeft;
    Number SpacingRightUnit;
    Number SpacingRight;
    Number SpacingTopUnit;
    Number SpacingTop;
    Number SpacingBottomUnit;
    Number SpacingBottom;
    Number HideMark;
    Number VerticalAlign;  // VerticalAlignCode
    Number TextFlow;       // TextFlowCode
    Number Width;
    Number WidthUnit;
    Number RightEdge;  // as in RTF: not a width, but twips from where LeftEdge is measured
    Number GridSpan;

    RtfBorder BorderDiagonalDown;  // from the top left
    RtfBorder BorderDiagonalUp;    // from the bottom left
    RtfBorder BorderLeft;
    RtfBorder BorderTop;
    RtfBorder BorderRight;
    RtfBorder BorderBottom;
    RtfBorder BorderInsideH;  // in the formats of table styles
    RtfBorder BorderInsideV;
    /// The sides whose lines the cell names itself; the others have what a reader took from its table and its style.
    bool OwnLeft = false, OwnTop = false, OwnRight = false, OwnBottom = false;
    RtfShading Shading;
    CellConditionFlags Conditions;

    void Merge(const RtfCellProperty& upper);
    bool operator==(const RtfCellProperty&) const = default;
};

/// What holds for one row. RTF repeats the properties of the table in each row.
struct RtfRowProperty : RtfTableProperty {
    Number RowIndex;
    Number BandIndex;
    Number LastRow;
    Number Header;
    Number KeepTogether;
    Number Height;  // twips, as in RTF: at least, or exactly when negative
    Number WidthBefore;
    Number WidthBeforeUnit;
    Number WidthAfter;
    Number WidthAfterUnit;
    Number GridBefore;
    Number GridAfter;

    CellConditionFlags Conditions;
    std::vector<Shared<RtfCellProperty>> Cells;  // the cell definitions of RTF

    /// Merges all but the cell definitions.
    void Merge(const RtfRowProperty& upper);
    bool operator==(const RtfRowProperty&) const = default;
};

}  // namespace folioport::document
