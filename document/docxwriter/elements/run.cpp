/*
 * Writes plain text and special characters as runs at the end of part.xml, with the run properties
 * first as the schema wants. The table specialCharacters gives the form of a special character,
 * and its field goes before its fixed markup. Empty text, or a form with neither, writes nothing.
 */
#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/text/specialCharacters.h"

namespace folioport::document {
namespace {

void appendText(std::string& xml, std::string_view text) {
    if (text.empty()) return;
    // Without this attribute a reader may drop spaces at the ends of the text.
    xml += "<w:t xml:space=\"preserve\">";
    appendXml(xml, text);
    xml += "</w:t>";
}

// The caller has checked that Place is set; a missing leader counts as 0.
void appendPositionTab(std::string& xml, const RtfPositionTab& tab) {
    xml += "<w:ptab";
    appendAttribute(xml, "w:relativeTo", tab.isToIndents() ? "indent" : "margin");
    appendAttribute(xml, "w:alignment", nameOf(positionTabPlaces, tab.Place));
    appendAttribute(xml, "w:leader", nameOf(positionTabLeaders, tab.Leader.value_or(0)));
    xml += "/>";
}

}  // namespace

void RenderToOOX(Part& part, const RtfChar& run) {
    if (run.Text.empty()) return;
    std::string& xml = part.xml;
    xml += "<w:r>";
    appendRunProperties(part, run.Property);
    std::string_view text = run.Text;
    // Each tab splits the text: "a", two tabs and "b" give a w:t, two w:tab and a w:t, because
    // appendText skips the empty piece between the tabs.
    for (std::size_t tab; (tab = text.find('\t')) != std::string_view::npos; text.remove_prefix(tab + 1)) {
        appendText(xml, text.substr(0, tab));
        xml += "<w:tab/>";
    }
    appendText(xml, text);
    xml += "</w:r>";
}

void RenderToOOX(Part& part, const RtfCharSpecial& special) {
    const SpecialCharacter& form = specialCharacters[special.Kind];
    std::string& xml = part.xml;
    if (!form.field.empty()) {
        // Without a run the number would lose its formatting.
        xml += "<w:fldSimple";
        appendAttribute(xml, "w:instr", form.field);
        xml += "><w:r>";
        appendRunProperties(part, special.Property);
        xml += "<w:t/></w:r></w:fldSimple>";
    } else if (!form.xml.empty()) {
        xml += "<w:r>";
        appendRunProperties(part, special.Property);
        // With a Clear outside 0 to 3 a line break goes on to the branches below.
        if (special.Kind == RtfCharSpecial::LineBreak && special.Clear >= 0 && special.Clear <= 3) {
            xml += "<w:br w:type=\"textWrapping\"";
            appendAttribute(xml, "w:clear", nameOf(breakClears, special.Clear));
            xml += "/>";
        } else if (special.PositionTab.Place.has_value()) {
            appendPositionTab(xml, special.PositionTab);
        } else {
            xml += form.xml;
        }
        xml += "</w:r>";
    }
}

}  // namespace folioport::document
