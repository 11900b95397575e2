#pragma once

#include <cstddef>
#include <vector>

#include "document/model/cells/CellConditionFlags.h"
#include "document/model/properties/RtfBorder.h"
#include "document/model/properties/RtfShading.h"

namespace folioport::document {

inline constexpr int listLevelCount = 9;

/// Where text goes on after a tab.
struct RtfTab {
    enum LeaderCode { Dots = 1, MiddleDots, Hyphens, Underline, Heavy };
    enum KindCode { Left = 1, Right, Centre, Decimal, Bar, Clear };  // Clear takes away the stop of a lower layer

    Number Position;  // twips
    Number Leader;    // LeaderCode
    Number Kind = Left;

    bool operator==(const RtfTab&) const = default;
};

/// Tab stops in rising order, one at each position. Writers skip stops of the kind Clear.
class RtfTabs {
public:
    /// Adds a stop, or replaces the one at its position. A stop without position is dropped.
    void Add(const RtfTab& tab);
    void Merge(const RtfTabs& upper);

    bool empty() const { return tabs_.empty(); }
    std::size_t size() const { return tabs_.size(); }
    auto begin() const { return tabs_.begin(); }
    auto end() const { return tabs_.end(); }
    bool operator==(const RtfTabs&) const = default;

private:
    std::vector<RtfTab> tabs_;
};

/// Takes a paragraph out of the flow and places it on the page.
struct RtfFrame {
    enum HorizontalAnchorCode { HorizontalMargin = 1, HorizontalPage, HorizontalColumn };
    enum VerticalAnchorCode { VerticalMargin = 1, VerticalPage, VerticalParagraph };
    enum HorizontalAlignCode { Centre = 1, InsideX, OutsideX, Left, Right };
    enum VerticalAlignCode { Top = 1, Inline, Bottom, Middle, InsideY, OutsideY };
    enum WrapCode { Default = 1, Around, Tight, Through, NotBeside, Overlay };

    Number Width;   // lengths in twips
    Number Height;  // as in RTF: at least, or exactly when negative
    Number HorizontalAnchor;
    Number X;
    Number HorizontalAlign;
    Number VerticalAnchor;
    Number Y;
    Number VerticalAlign;
    Number Lock;
    Number Wrap;
    Number DropCapType;  // 1 in the text, 2 in the margin
    Number DropCapLines;
    Number SpaceX;
    Number SpaceY;
    Number SpaceAround;  // holds where SpaceX or SpaceY is unset

    bool isSet() const { return *this != RtfFrame(); }
    /// Whether it says more than a wrapping and a lock, which RTF gives to usual paragraphs too.
    bool isFrameInRtf() const;
    void Merge(const RtfFrame& upper);
    bool operator==(const RtfFrame&) const = default;
};

/// The formatting of a paragraph. The formatting of its mark is `RtfParagraph::CharProperty`, so that paragraphs can
/// share this record whatever their mark looks like.
struct RtfParagraphProperty {
    /// As in RTF, left and right are sides of the page, whatever the direction of the text; so are those of LeftIndent
    /// and RightIndent. In WordprocessingML left is where a line starts (see `exchangeSides`).
    enum AlignmentCode { Centred = 1, Justified, Left, Right, Distributed, LowKashida, MediumKashida, HighKashida };
    enum FontAlignmentCode { Auto = 1, Hanging, Centre, Roman, Variable, Fixed };
    enum TextBoxWrapCode { NoLines = 1, AllLines, FirstAndLastLine, FirstLine, LastLine };
    enum TextFlowCode { LeftRightDown = 1, DownLeftwards, UpRightwards, LeftRightDownUpright, DownLeftwardsUpright };

    static constexpr int bodyTextLevel = 9;  // the OutlineLevel of what is no heading
    bool isHeading() const { return OutlineLevel >= 0 && OutlineLevel < bodyTextLevel; }

    Number AutoHyphenation;
    Number InTable;
    Number TableDepth;  // 1 for a table in the body
    Number KeepLines;
    Number KeepNext;
    Number WidowControl;  // unset: as the document says
    Number NoLineNumbers;
    Number OutlineLevel;
    Number PageBreakBefore;
    Number Style;          // number of a paragraph style
    Number Alignment;      // AlignmentCode
    Number FontAlignment;  // FontAlignmentCode
    Number FirstIndent;    // twips, negative for a hanging indent
    Number LeftIndent;
    Number StartIndent;
    Number RightIndent;
    Number EndIndent;
    Number FirstIndentChars;  // hundredths of a character; unless 0 these three go before the twips
    Number StartIndentChars;
    Number EndIndentChars;
    Number AdjustRight;
    Number MirrorIndents;
    Number SpaceBefore;
    Number SpaceAfter;
    Number SpaceBeforeAuto;
    Number SpaceAfterAuto;
    Number SpaceBeforeLines;  // hundredths of a line
    Number SpaceAfterLines;
    Number LineSpacing;          // as in RTF: at least, exactly when negative; as a multiple 240 is one line
    Number LineSpacingMultiple;  // 0 when LineSpacing is a length
    Number ContextualSpacing;
    Number RightToLeft;
    Number NoWordWrap;        // lines also break within Korean words
    Number NoHangingSigns;    // no full stop or comma may stand beyond the right margin
    Number AutoSpaceLetters;  // room between East Asian and other letters, also when unset
    Number AutoSpaceDigits;   // the same beside digits
    Number SnapToGrid;
    Number TextBoxWrap;   // TextBoxWrapCode
    Number ListOverride;  // index of an RtfListOverrideProperty
    Number ListLevel;     // 0 to 8
    Number NoOverlap;
    Number TextFlow;    // TextFlowCode
    Number TableStyle;  // number of a table style

    RtfShading Shading;
    RtfBorder BorderTop;
    RtfBorder BorderLeft;
    RtfBorder BorderBottom;
    RtfBorder BorderRight;
    RtfBorder BorderBetween;
    RtfBorder BorderBox;  // all four sides
    RtfBorder BorderBar;

    CellConditionFlags Conditions;
    RtfFrame Frame;
    RtfTabs Tabs;

    /// What a paragraph has that names nothing: no space after it, single line spacing. RTF leaves open whether the
    /// line spacing is a multiple, since `\sl` alone makes it a length.
    void SetDefaultRtf();
    void SetDefaultOOX();
    /// Lays `upper` over this record: what it sets wins, tab stops add up.
    void Merge(const RtfParagraphProperty& upper);
    bool operator==(const RtfParagraphProperty&) const = default;
};

/// For text from right to left: WordprocessingML calls the start of a line left, the model follows RTF and names the
/// sides of the page.
void exchangeSides(RtfParagraphProperty& property);

}  // namespace folioport::document
