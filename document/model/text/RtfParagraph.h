#pragma once

#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "document/model/Shared.h"
#include "document/model/properties/RtfCharProperty.h"
#include "document/model/properties/RtfParagraphProperty.h"
#include "document/model/text/RtfOldList.h"

namespace folioport::document {

struct RtfField;
struct RtfFootnote;
struct RtfMath;
struct RtfOle;
struct RtfShape;
struct RtfShapeGroup;

/// A run of text. A tab in it is a tab.
struct RtfChar {
    std::string Text;
    Shared<RtfCharProperty> Property;
};

/// A tab that aligns to the margins or the indents, whatever the stops are.
struct RtfPositionTab {
    enum PlaceCode { LeftMargin = 1, CentreOfMargins, RightMargin, LeftIndent, CentreOfIndents, RightIndent };

    Number Place;   // PlaceCode; unset for an ordinary tab
    Number Leader;  // RtfTab::LeaderCode

    bool isToIndents() const { return Place >= LeftIndent; }
};

/// A character or break that text can't hold.
struct RtfCharSpecial {
    enum KindCode {
        None = 0,
        CurrentDate = 1,
        LongDate,
        ShortDate,
        CurrentTime,
        PageNumber,
        SectionNumber,
        FootnoteMark,
        EndnoteMark,
        AnnotationMark,
        NoteSeparator,
        NoteContinuationSeparator,
        PageBreak,
        ColumnBreak,
        LineBreak,
        SoftPageBreak,
        SoftColumnBreak,
        SoftLineBreak,
        Tab,
        EmSpace,
        EnSpace,
        QuarterEmSpace,
        FormulaCharacter,
        OptionalHyphen,
        FixedHyphen,
        FixedSpace,
        IndexSeparator,
        BreakOpportunity,
        NoBreakOpportunity,
        Joiner,
        NonJoiner
    };
    enum ClearCode { ClearNone = 0, ClearLeft, ClearRight, ClearAll };

    KindCode Kind = None;
    Number Clear;  // of a LineBreak: where text goes on beside floating objects
    Shared<RtfCharProperty> Property;
    RtfPositionTab PositionTab{};  // of a Tab
};

/// A start and an end belong together by their names.
struct RtfBookmarkStart {
    std::string Name;
    Number FirstColumn;
    Number LastColumn;
};
struct RtfBookmarkEnd {
    std::string Name;
};

/// The marks of a field whose instruction and result are items of the paragraphs round them: begin, instruction,
/// separator, result, end. Readers see to it that marks pair up.
struct OOXFieldBegin {
    Number Dirty;
    Number Lock;
    Shared<RtfCharProperty> Property;
};
struct OOXFieldInsertText {
    RtfChar Instruction;
};
struct OOXFieldSeparate {};
struct OOXFieldEnd {};

struct ParagraphItem : std::variant<RtfChar, RtfCharSpecial, RtfBookmarkStart, RtfBookmarkEnd,
                                    std::unique_ptr<RtfField>, std::unique_ptr<RtfFootnote>, std::unique_ptr<RtfShape>,
                                    std::unique_ptr<RtfShapeGroup>, std::unique_ptr<RtfOle>, std::unique_ptr<RtfMath>,
                                    OOXFieldBegin, OOXFieldInsertText, OOXFieldSeparate, OOXFieldEnd> {
    using variant::variant;
};

struct RtfParagraph {
    std::vector<ParagraphItem> Items;
    Shared<RtfParagraphProperty> Property;
    Shared<RtfCharProperty> CharProperty;  // of the paragraph mark
    Shared<RtfOldList> OldList;            // the default when the paragraph has none
    std::vector<ParagraphItem> ListText;   // the number as shown, with what follows it

    /// Adds an item; text joins the run before it when their properties are equal.
    void AddItem(ParagraphItem item);
};

}  // namespace folioport::document
