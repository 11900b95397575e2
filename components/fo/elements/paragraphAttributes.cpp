#include "components/fo/elements/paragraphAttributes.h"

#include "document/model/tables/inheritance.h"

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
        .border("top", colors, property.BorderTop)
        .border("right", colors, property.BorderRight)
        .border("bottom", colors, property.BorderBottom)
        .border("left", colors, property.BorderLeft)
        .border("between", colors, property.BorderBetween)
        .background(colors, property.Shading);
    return attributes;
}

bool hasRelativeLengths(const RtfParagraphProperty& property) {
    return property.FirstIndentChars.isOn() || property.StartIndentChars.isOn() || property.EndIndentChars.isOn() ||
           property.SpaceBeforeLines.isOn() || property.SpaceAfterLines.isOn();
}

const document::RtfCharProperty& firstFormatOf(const document::RtfParagraph& paragraph) {
    for (const document::ParagraphItem& item : paragraph.Items)
        if (const auto* run = std::get_if<document::RtfChar>(&item)) return *run->Property;
    return *paragraph.CharProperty;
}

document::RtfCharProperty usualFormatOf(const document::RtfDocument& document) {
    const document::RtfParagraphStyle* usual = document::styleOf(document, {});
    return usual ? document::inheritedByRuns(document, *usual) : document.DefaultCharProperty;
}

// The first line counts in the paragraph's first character, the sides in that of the usual style; a line that hangs
// moves the others inwards.
RtfParagraphProperty withLengthsInTwips(const Writing& writing, const document::RtfParagraph& paragraph) {
    constexpr std::int64_t twipsInHalfPoint = 10, usualLine = 240, hundred = 100;
    RtfParagraphProperty property = *paragraph.Property;
    const auto resolve = [](document::Number& length, document::Number hundredths, std::int64_t unit) {
        if (hundredths.isOn()) length = *hundredths * *document::Number(unit) / hundred;
    };
    const std::int64_t usualCharacter = usualFormatOf(writing.document).FontSize.value_or(0) * twipsInHalfPoint;
    document::Number& start = property.RightToLeft.isOn() ? property.RightIndent : property.LeftIndent;
    document::Number& end = property.RightToLeft.isOn() ? property.LeftIndent : property.RightIndent;
    resolve(property.FirstIndent, property.FirstIndentChars,
            firstFormatOf(paragraph).FontSize.value_or(0) * twipsInHalfPoint);
    resolve(start, property.StartIndentChars, usualCharacter);
    resolve(end, property.EndIndentChars, usualCharacter);
    if (property.StartIndentChars.isOn()) start = *start - std::min<std::int64_t>(property.FirstIndent.value_or(0), 0);
    resolve(property.SpaceBefore, property.SpaceBeforeLines, writing.gridPitch.value_or(usualLine));
    resolve(property.SpaceAfter, property.SpaceAfterLines, writing.gridPitch.value_or(usualLine));
    return property;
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
        writing.xml += make(withLengthsInTwips(writing, paragraph));
    } else {
        writing.xml += paragraph.Property.written(make);
    }
}

}  // namespace folioport::fo
