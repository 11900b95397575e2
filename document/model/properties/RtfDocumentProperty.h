#pragma once

#include <vector>

#include "document/model/Number.h"

namespace folioport::document {

/// Settings that hold for the whole document. Lengths are twips.
struct RtfDocumentProperty {
    enum CharacterSetCode { Ansi = 1, Macintosh, Pc437, Pc850 };
    enum FootnoteRestartCode { FootnotesEachPage = 1, FootnotesEachSection, FootnotesContinuous };
    enum EndnoteRestartCode { EndnotesEachSection = 1, EndnotesContinuous };
    enum NotePositionCode { SectionEnd = 1, DocumentEnd, BeneathText, PageBottom };

    Number CharacterSet = Ansi;
    Number AnsiCodePage = 1252;
    Number DefaultFont;
    Number HyphenateCaps;
    Number AutoHyphenation;
    Number HyphenLimit;
    Number HyphenationZone;
    Number DefaultTab = 720;
    Number Zoom = 100;
    Number BorderSurroundsHeader;
    Number BorderSurroundsFooter;
    Number AlignBorders;
    Number GutterAtTop;
    Number MirrorMargins;
    Number FacingPages;
    Number ShowBackground;
    Number KeepLastTabAlignment;
    Number FootnoteFormat;  // NumberFormat
    Number FootnoteStart;
    Number FootnoteRestart;
    Number FootnotePosition;  // NotePositionCode
    Number EndnoteFormat;
    Number EndnoteStart;
    Number EndnoteRestart;
    Number EndnotePosition;
    Number SplitPagesByParagraph = 1;  // a page break at a paragraph's end takes the mark to the next page
    Number HtmlAutoSpacing;
    Number TrailingUnderline;  // underlined blanks at a line's end show it
    Number WidowControl = 1;   // of paragraphs that say nothing
    Number CompatibilityMode;  // the version of the word processor whose rules of layout hold
    Number PageColor;          // red + 256 × green + 65536 × blue; it shows with ShowBackground

    /// Page setup of sections that name none.
    Number PaperWidth = 12240;
    Number PaperHeight = 15840;
    Number MarginLeft = 1800;
    Number MarginRight = 1800;
    Number MarginTop = 1440;
    Number MarginBottom = 1440;
    Number Gutter = 0;
    Number OutsideGutter;
    Number Landscape;

    std::vector<int> FootnoteSeparatorIds;  // 0 separator, 1 continuation separator
    std::vector<int> EndnoteSeparatorIds;

    bool operator==(const RtfDocumentProperty&) const = default;
};

}  // namespace folioport::document
