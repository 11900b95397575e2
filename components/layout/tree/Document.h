#pragma once

#include "components/layout/tree/Story.h"
#include "graphics/fonts/findFont.h"

namespace folioport::layout {

struct Settings {
    std::int32_t mode = 12;  // the version of Word whose rules hold
    Length defaultTab = points(36);
    bool addSpacesBetweenParagraphs = false;  // else the larger of the two counts
    bool markAfterPageBreak = false;          // a page break at a paragraph's end takes the mark along
    bool underlinesTrailingBlanks = false;    // those at a line's end
    bool evenAndOddHeaders = false;
    bool mirrorMargins = false;
    bool gutterAtTop = false;
    bool signsHang = false;  // a full stop or comma may stand beyond the right margin
    graphics::Ideographs ideographs = graphics::Ideographs::simplified;  // those of the document's language
    std::optional<Color> pageColor;
};

struct Section {
    enum class Start : std::uint8_t { nextPage, continuous, nextColumn, evenPage, oddPage };
    enum class Restart : std::uint8_t { never, eachSection, eachPage };
    struct Column {
        Length width = 0;
        Length spaceAfter = 0;
    };
    /// Sections and kinds of page may share a story; null is an empty one.
    struct Stories {
        std::shared_ptr<const Blocks> first, even, other;
    };
    struct LineNumbers {
        std::int32_t step = 1;
        std::int32_t first = 1;
        Length distance = points(18);
        Restart restart = Restart::eachPage;
    };
    struct PageBorders {
        Sides<Border> lines;
        bool fromPageEdge = false;
        bool behindText = false;
        bool onFirstPage = true;
        bool onOtherPages = true;
    };

    SectionText blocks;
    Start start = Start::nextPage;

    // As the document gives them: the layout makes them sound.
    Length pageWidth = 0, pageHeight = 0;
    Sides<Length> margins;  // negative at the top or bottom: header or footer never push the body
    Length gutter = 0;
    bool gutterAtRight = false;
    Length headerDistance = points(36), footerDistance = points(36);
    std::int32_t columnCount = 1;
    Length columnSpace = points(36);
    std::vector<Column> columns;  // only when they differ
    bool lineBetweenColumns = false;
    bool rightToLeft = false;

    Stories headers, footers;
    bool titlePage = false;
    std::optional<std::int32_t> firstPageNumber;
    std::int32_t pageNumberFormat = 0;  // a NumberFormat
    VerticalAlignment alignment = VerticalAlignment::top;
    PageBorders borders;
    std::optional<LineNumbers> lineNumbers;
    Length gridPitch = 0;  // 0 without a grid of lines
    bool footnotesBeneathText = false;
};

/// All that is to be laid out. It owns what its nodes point to.
struct Document {
    Settings settings;
    std::deque<Section> sections;  // at least one; when the text of one is read to its end, the next one is there
    Blocks footnoteSeparator, continuationSeparator, continuationNotice;
    const TextStyle* plainStyle = nullptr;  // for line numbers

    std::deque<FontFamily> families;
    std::deque<TextStyle> textStyles;
    std::deque<ParagraphStyle> paragraphStyles;
    std::deque<CellStyle> cellStyles;
    std::deque<TableBorders> tableBorders;
    std::deque<std::string> links;
    std::vector<std::shared_ptr<const Footnote>> notes;  // they may wait for their place longer than their text lives

    std::unique_ptr<DocumentSource> source;
};

}  // namespace folioport::layout
