#include "components/rtf/rtfwriter/properties/positions.h"
#include "components/rtf/rtfwriter/properties/properties.h"

namespace folioport::rtf {
namespace {

void appendTab(std::string& rtf, const RtfTab& tab) {
    if (tab.Kind == RtfTab::Clear || !tab.Position.has_value()) return;
    appendWords(rtf, tab);
    appendWord(rtf, tab.Kind == RtfTab::Bar ? "tb" : "tx", *tab.Position);
}

}  // namespace

std::string paragraphWords(const RtfParagraphProperty& property) {
    std::string rtf;
    RtfParagraphProperty form = property;
    if (form.TableDepth <= 1) form.TableDepth = {};
    constexpr int lowestHeading = 8;  // the level below means plain text, which RTF has no number for
    if (form.OutlineLevel > lowestHeading) form.OutlineLevel = {};
    if (!form.ListOverride.has_value() || !form.ListLevel.has_value()) form.ListOverride = form.ListLevel = {};
    // Programs that can't stretch Arabic letters at least fill the line.
    if (form.Alignment >= RtfParagraphProperty::LowKashida) appendWord(rtf, "qj");
    appendWords(rtf, form);
    appendWords<RtfShading>(rtf, property.Shading, paragraphShadingFields);
    for (const auto& border : paragraphBorders) appendBorder(rtf, border.word, property.*border.member);
    appendPlacedWords(rtf, property.Frame);
    for (const RtfTab& tab : property.Tabs) appendTab(rtf, tab);
    return rtf;
}

}  // namespace folioport::rtf
