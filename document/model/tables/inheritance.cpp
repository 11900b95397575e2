/*
 * Works out what a paragraph and its runs inherit from the document's defaults and a style, and
 * makes a record state the opposite where it is silent. styleOf finds the style, the inheritedBy
 * functions lay it over the defaults, and switchingOff compares a record with such a result. Where
 * something is inherited that the record doesn't mention, the record gets the plain value, so the
 * inherited one no longer shows through.
 */
#include "document/model/tables/inheritance.h"

#include <utility>

#include "document/model/properties/characterFields.h"
#include "document/model/properties/paragraphFields.h"

namespace folioport::document {
namespace {

// These say "none" outright. An unset border or shading would let the inherited one through.
constexpr RtfBorder noBorder{.Kind = RtfBorder::NoLine};
constexpr RtfShading noShading{.Value = 0, .BackColor = 0};

// Fields that stay unset here can't be switched off one by one.
RtfCharProperty plainCharacters() {
    RtfCharProperty plain;
    // Comes first, so that the values below replace whatever it sets.
    plain.SetDefaultRtf();
    plain.RightToLeft = plain.ComplexScript = 0;
    plain.Bold = plain.Italic = plain.Caps = plain.SmallCaps = plain.Strike = plain.DoubleStrike = 0;
    plain.Emboss = plain.Imprint = plain.Outline = plain.Shadow = plain.AnimText = plain.Hidden = 0;
    plain.Subscript = plain.Superscript = plain.CharSpacing = plain.Kerning = 0;
    plain.Color = plain.Highlight = plain.UnderlineColor = 0;
    plain.Scaling = 100;
    plain.UnderlineKind = RtfCharProperty::UnderlineNone;
    return plain;
}

RtfParagraphProperty plainParagraph(bool isLeftwards) {
    RtfParagraphProperty plain;
    plain.SetDefaultRtf();
    plain.KeepLines = plain.KeepNext = plain.PageBreakBefore = plain.NoWordWrap = plain.NoOverlap = 0;
    plain.RightToLeft = plain.FirstIndent = plain.AdjustRight = plain.MirrorIndents = plain.ContextualSpacing = 0;
    plain.SpaceBefore = plain.SpaceBeforeAuto = plain.SpaceAfterAuto = plain.SpaceBeforeLines = plain.SpaceAfterLines =
        0;
    plain.NoLineNumbers = plain.FirstIndentChars = plain.StartIndentChars = plain.EndIndentChars = 0;
    plain.NoHangingSigns = 0;
    plain.AutoHyphenation = plain.SnapToGrid = plain.WidowControl = 1;
    plain.AutoSpaceLetters = plain.AutoSpaceDigits = 1;
    plain.OutlineLevel = RtfParagraphProperty::bodyTextLevel;
    // The plain alignment is the side where a line starts, so it depends on the direction.
    plain.Alignment = isLeftwards ? RtfParagraphProperty::Right : RtfParagraphProperty::Left;
    plain.FontAlignment = RtfParagraphProperty::Auto;
    plain.TextBoxWrap = RtfParagraphProperty::NoLines;
    plain.TextFlow = RtfParagraphProperty::LeftRightDown;
    return plain;
}

template <class Record>
void switchOff(Record& record, const Record& inherited, const Record& plain, const auto& borders) {
    for (const Field<Record>& field : FieldTable<Record>::fields) {
        Number& value = record.*field.member;
        // With Bold inherited and unset in the record, Bold becomes 0. A value of the record's own
        // stays, and what isn't inherited stays unset.
        if (!value.has_value() && (inherited.*field.member).has_value()) value = plain.*field.member;
    }
    for (const BorderField<Record>& border : borders)
        if (!(record.*border.member).isSet() && (inherited.*border.member).isSet()) record.*border.member = noBorder;
    if (!record.Shading.isSet() && inherited.Shading.isSet()) record.Shading = noShading;
}

}  // namespace

const RtfParagraphStyle* styleOf(const RtfDocument& document, const RtfParagraphProperty& paragraph) {
    if (document.Styles.empty()) return nullptr;
    const auto* named = document.Styles.GetStyleResulting<RtfParagraphStyle>(paragraph.Style);
    // Also reached when the number belongs to a character or table style. The result is still null
    // if number 0 is no paragraph style.
    return named ? named : document.Styles.GetStyleResulting<RtfParagraphStyle>(usualStyleNumber);
}

RtfParagraphProperty inheritedByParagraphs(const RtfDocument& document, const RtfParagraphStyle& style) {
    RtfParagraphProperty property = document.DefaultParagraphProperty;
    property.Merge(style.ParagraphProperty);
    // Lists, frames and tabs are left out, so callers don't see them as inherited.
    property.ListOverride = property.ListLevel = {};
    property.Frame = {};
    property.Tabs = {};
    // Each thing under one name, so that a paragraph can say its opposite.
    if (property.StartIndent.has_value()) property.LeftIndent = std::exchange(property.StartIndent, {});
    // As with the start, the end indent replaces a right indent that is there already, and
    // exchange leaves the old name unset.
    if (property.EndIndent.has_value()) property.RightIndent = std::exchange(property.EndIndent, {});
    // A box stands for all four sides and replaces borders set for single ones.
    if (property.BorderBox.isSet())
        property.BorderTop = property.BorderLeft = property.BorderBottom = property.BorderRight =
            std::exchange(property.BorderBox, {});
    // Has to follow the renaming: up to here left means where a line starts, which is the right
    // side in a right-to-left paragraph.
    if (property.RightToLeft.isOn()) exchangeSides(property);
    return property;
}

RtfCharProperty inheritedByRuns(const RtfDocument& document, const RtfParagraphStyle& style) {
    RtfCharProperty property = document.DefaultCharProperty;
    // The style goes over the defaults, not the other way round, so that its values win.
    property.Merge(style.CharProperty);
    property.FitText = {};
    return property;
}

RtfParagraphProperty switchingOff(RtfParagraphProperty record, const RtfParagraphProperty& inherited) {
    // The direction is the record's own; if it names none, it counts as left to right.
    switchOff(record, inherited, plainParagraph(record.RightToLeft.isOn()), paragraphBorders);
    // Which side an inherited indent lands on depends on the direction.
    if (inherited.LeftIndent.has_value() || inherited.RightIndent.has_value()) {
        // Both sides are filled even if just one is inherited: with a left indent of 720 inherited
        // and none in the record, left and right both become 0.
        record.LeftIndent = record.LeftIndent.value_or(0);
        record.RightIndent = record.RightIndent.value_or(0);
    }
    return record;
}

RtfCharProperty switchingOff(RtfCharProperty record, const RtfCharProperty& inherited) {
    switchOff(record, inherited, plainCharacters(), characterBorders);
    const auto isShifted = [](const RtfCharProperty& any) { return any.Up.has_value() || any.Down.has_value(); };
    // Up and Down describe one shift, so either of them in the record already replaces the
    // inherited one. A record with Down mustn't get an Up of 0 beside it.
    if (isShifted(inherited) && !isShifted(record)) record.Up = 0;
    return record;
}

}  // namespace folioport::document
