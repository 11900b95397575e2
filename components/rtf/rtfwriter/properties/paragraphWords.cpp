#include "components/rtf/rtfwriter/properties/positions.h"
#include "components/rtf/rtfwriter/properties/properties.h"
#include "document/model/tables/inheritance.h"

namespace folioport::rtf {
namespace {

void appendTab(std::string& rtf, const RtfTab& tab) {
    if (tab.Kind == RtfTab::Clear || !tab.Position.has_value()) return;
    appendWords(rtf, tab);
    appendWord(rtf, tab.Kind == RtfTab::Bar ? "tb" : "tx", *tab.Position);
}

/// Not all programs take "left" and "right" for the sides of the page.
void nameIndentsByDirection(RtfParagraphProperty& rightToLeft) {
    if (!rightToLeft.LeftIndent.has_value() && !rightToLeft.RightIndent.has_value()) return;
    if (!rightToLeft.StartIndent.has_value()) rightToLeft.StartIndent = rightToLeft.RightIndent.value_or(0);
    if (!rightToLeft.EndIndent.has_value()) rightToLeft.EndIndent = rightToLeft.LeftIndent.value_or(0);
}

}  // namespace

std::string paragraphWords(const RtfParagraphProperty& property) {
    std::string rtf;
    RtfParagraphProperty form = property;
    if (form.TableDepth <= 1) form.TableDepth = {};
    if (!form.isHeading()) form.OutlineLevel = {};
    if (!form.ListOverride.has_value() || !form.ListLevel.has_value()) form.ListOverride = form.ListLevel = {};
    if (form.RightToLeft.isOn()) nameIndentsByDirection(form);
    // RTF has this room only where it is asked for.
    if (form.AutoSpaceLetters != 0) appendWord(rtf, "aspalpha");
    if (form.AutoSpaceDigits != 0) appendWord(rtf, "aspnum");
    // Programs that can't stretch Arabic letters at least fill the line.
    if (form.Alignment >= RtfParagraphProperty::LowKashida) appendWord(rtf, "qj");
    appendWords(rtf, form);
    appendWords<RtfShading>(rtf, property.Shading, paragraphShadingFields);
    for (const auto& border : paragraphBorders) appendBorder(rtf, border.word, property.*border.member);
    appendPlacedWords(rtf, property.Frame);
    for (const RtfTab& tab : property.Tabs) appendTab(rtf, tab);
    return rtf;
}

std::string paragraphWords(const RtfParagraphProperty& property, const RtfParagraphProperty& inherited) {
    std::string rtf = paragraphWords(switchingOff(property, inherited));
    // What has no word of its own for "off".
    for (const Field<RtfParagraphProperty>& field : paragraphFields) {
        if (field.rule == Rule::Flag && (inherited.*field.member).isOn() && !(property.*field.member).isOn())
            appendWord(rtf, field.word, 0);
    }
    if (inherited.SnapToGrid == 0 && property.SnapToGrid != 0) appendWord(rtf, "nosnaplinegrid", 0);
    if (inherited.isHeading() && !property.isHeading())
        appendWord(rtf, "outlinelevel", RtfParagraphProperty::bodyTextLevel);
    return rtf;
}

}  // namespace folioport::rtf
