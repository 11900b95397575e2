#include "components/fo/elements/writeParagraphAttributes.h"

#include "document/model/text/relativeLengths.h"

namespace folioport::fo {
namespace {

using document::RtfParagraphProperty;
using document::RtfTab;

document::Number unlessZero(document::Number number) { return number == 0 ? std::nullopt : number; }

std::string_view textAlignOf(const RtfParagraphProperty& property) {
    const bool rightToLeft = property.RightToLeft.isOn();
    switch (property.Alignment.value_or(RtfParagraphProperty::Left)) {
        case RtfParagraphProperty::Left: return rightToLeft ? "end" : "";
        case RtfParagraphProperty::Right: return rightToLeft ? "" : "end";
        case RtfParagraphProperty::Centred: return "center";
        default: return "justify";
    }
}

std::string lineRuleOf(const RtfParagraphProperty& property) {
    constexpr double oneLine = 240;
    const std::int64_t spacing = property.LineSpacing.value_or(0);
    if (spacing < 0) return "exactly " + twipsText(-spacing);
    if (!property.LineSpacingMultiple.isOn()) return "at-least " + twipsText(spacing);
    return spacing == 0 || spacing == oneLine ? "" : "multiple " + decimal(spacing / oneLine);
}

std::string_view stopKindOf(const RtfTab& tab) {
    switch (tab.Kind.value_or(RtfTab::Left)) {
        case RtfTab::Right: return " right";
        case RtfTab::Centre: return " center";
        case RtfTab::Decimal: return " decimal";
        case RtfTab::Bar: return " bar";
        default: return " left";
    }
}

std::string tabsOf(const RtfParagraphProperty& property) {
    std::string text;
    for (const RtfTab& tab : property.Tabs) {
        if (tab.Kind == RtfTab::Clear) continue;
        text.append(text.empty() ? "" : ", ").append(twipsText(*tab.Position)).append(stopKindOf(tab));
        if (tab.Leader.isOn()) text.append(" ").append(leaderName(tab.Leader));
    }
    return text;
}

std::string attributesOf(const RtfParagraphProperty& property, const document::RtfColorTable& colors) {
    const bool rightToLeft = property.RightToLeft.isOn();
    std::string attributes;
    Attributes(attributes)
        .number("x:style", property.Style)
        .number("x:list", property.ListOverride)
        .text("direction", rightToLeft ? "rtl" : "")
        .text("text-align", textAlignOf(property))
        .text("text-align-last", property.Alignment == RtfParagraphProperty::Distributed ? "justify" : "")
        .twips("start-indent", unlessZero(rightToLeft ? property.RightIndent : property.LeftIndent))
        .twips("end-indent", unlessZero(rightToLeft ? property.LeftIndent : property.RightIndent))
        .twips("text-indent", unlessZero(property.FirstIndent))
        .text("x:tabs", tabsOf(property))
        .text("x:line", lineRuleOf(property))
        .flag("x:off-grid", property.SnapToGrid == 0)
        .flag("x:breaks-words", property.NoWordWrap.isOn())
        .flag("x:no-hanging-signs", property.NoHangingSigns.isOn())
        .flag("x:no-space-at-letters", property.AutoSpaceLetters == 0)
        .flag("x:no-space-at-digits", property.AutoSpaceDigits == 0)
        .twips("space-before", unlessZero(property.SpaceBefore))
        .twips("space-after", unlessZero(property.SpaceAfter))
        .flag("x:automatic-before", property.SpaceBeforeAuto.isOn())
        .flag("x:automatic-after", property.SpaceAfterAuto.isOn())
        .flag("x:contextual-spacing", property.ContextualSpacing.isOn())
        .text("widows", property.WidowControl == 0 ? "1" : "")
        .text("orphans", property.WidowControl == 0 ? "1" : "")
        .flag("x:no-line-numbers", property.NoLineNumbers.isOn())
        .text("keep-together", property.KeepLines.isOn() ? "always" : "")
        .text("keep-with-next", property.KeepNext.isOn() ? "always" : "")
        .text("break-before", property.PageBreakBefore.isOn() ? "page" : "")
        .borders(colors, property)
        .border("between", colors, property.BorderBetween)
        .background(colors, property.Shading);
    return attributes;
}

const document::RtfCharProperty& firstFormatOf(const document::RtfParagraph& paragraph) {
    for (const document::ParagraphItem& item : paragraph.Items)
        if (const auto* run = std::get_if<document::RtfChar>(&item)) return *run->Property;
    return *paragraph.CharProperty;
}

}  // namespace

std::string_view leaderName(document::Number leader) {
    switch (leader.value_or(0)) {
        case RtfTab::Dots: return "dots";
        case RtfTab::MiddleDots: return "middle-dots";
        case RtfTab::Hyphens: return "hyphens";
        case RtfTab::Underline: return "underline";
        case RtfTab::Heavy: return "heavy";
        default: return "";
    }
}

void writeParagraphAttributes(Writing& writing, const document::RtfParagraph& paragraph) {
    const auto make = [&](const RtfParagraphProperty& property) {
        return attributesOf(property, writing.document.Colors);
    };
    if (hasRelativeLengths(*paragraph.Property)) {
        writing.xml += make(withLengthsInTwips(writing.document, *paragraph.Property,
                                               firstFormatOf(paragraph).FontSize.value_or(0), writing.gridPitch));
    } else {
        writing.xml += paragraph.Property.written(make);
    }
}

}  // namespace folioport::fo
