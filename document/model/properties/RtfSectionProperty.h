#pragma once

#include <memory>
#include <vector>

#include "document/model/Number.h"
#include "document/model/properties/RtfBorder.h"
#include "document/model/text/TextItemContainer.h"

namespace folioport::document {

/// Page setup, columns, numbering, headers and footers of one section. Lengths are twips.
struct RtfSectionProperty {
    enum BreakCode { Continuous = 1, NextColumn, NextPage, EvenPage, OddPage };
    enum FootnotePositionCode { BeneathText = 1, PageBottom };
    enum FootnoteRestartCode { FootnotesEachPage = 1, FootnotesEachSection, FootnotesContinuous };
    enum EndnoteRestartCode { EndnotesEachSection = 1, EndnotesContinuous };
    enum LineNumberRestartCode { LinesEachSection = 1, LinesEachPage, LinesContinuous };
    enum VerticalAlignCode { Top = 1, Bottom, Centre, Justified };
    enum GridCode { NoGrid = 0, GridOfLines, GridOfLinesAndCharacters, GridOfCells };
    enum PageBorderOption { FirstPageOnly = 1, NotFirstPage = 2, BehindText = 8, FromPageEdge = 32 };

    struct Column {
        Number Space;  // behind the column
        Number Width;

        bool operator==(const Column&) const = default;
    };

    Number RightToLeft;
    Number FirstPaperSource;
    Number OtherPaperSource;
    Number RightGutter;
    Number EndnotesHere;
    Number Style;
    Number Break;  // BreakCode
    Number ColumnCount = 1;
    Number ColumnSpace;
    Number LineBetweenColumns;
    Number FootnotePosition;
    Number FootnoteStart;
    Number FootnoteRestart;
    Number FootnoteFormat;  // NumberFormat
    Number EndnoteStart;
    Number EndnoteRestart;
    Number EndnoteFormat;
    Number LineNumberStep;
    Number LineNumberDistance;
    Number LineNumberStart;
    Number LineNumberRestart;
    Number PageWidth;
    Number PageHeight;
    Number MarginLeft;
    Number MarginRight;
    Number MarginTop;
    Number MarginBottom;
    Number Gutter;
    Number MirrorMargins;
    Number Landscape;
    Number TitlePage;
    Number HeaderDistance = 720;
    Number FooterDistance = 720;
    Number PageNumberStart;
    Number PageNumberContinuous;
    Number PageNumberRestart;
    Number PageNumberX;
    Number PageNumberY;
    Number PageNumberFormat;  // NumberFormat
    Number VerticalAlign;
    Number TextFlow;  // 0 to 5, as `\stextflow`
    Number BorderArt;
    Number BorderOptions;  // sum of PageBorderOption
    Number Grid;           // GridCode
    Number GridPitch;      // from line to line

    std::vector<Column> Columns;  // only when they differ

    RtfBorder BorderLeft;
    RtfBorder BorderTop;
    RtfBorder BorderRight;
    RtfBorder BorderBottom;

    /// Null where the section has none. Sections and kinds of page may share a story.
    std::shared_ptr<const TextItemContainer> EvenHeader;
    std::shared_ptr<const TextItemContainer> FirstHeader;
    std::shared_ptr<const TextItemContainer> DefaultHeader;
    std::shared_ptr<const TextItemContainer> EvenFooter;
    std::shared_ptr<const TextItemContainer> FirstFooter;
    std::shared_ptr<const TextItemContainer> DefaultFooter;

    /// What a section of WordprocessingML has that names nothing; headers and footers stay.
    void SetDefaultOOX();
};

/// Between the margins, over all columns.
std::int64_t pageTextWidth(const RtfSectionProperty& section);

}  // namespace folioport::document
