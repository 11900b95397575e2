#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/text/specialCharacters.h"

namespace folioport::document {
namespace {

constexpr std::string_view clears[] = {"none", "left", "right", "all"};

void appendText(std::string& xml, std::string_view text) {
    if (text.empty()) return;
    xml += "<w:t xml:space=\"preserve\">";
    appendXml(xml, text);
    xml += "</w:t>";
}

}  // namespace

void RenderToOOX(Part& part, const RtfChar& run) {
    if (run.Text.empty()) return;
    std::string& xml = part.xml;
    xml += "<w:r>";
    appendRunProperties(part, run.Property);
    std::string_view text = run.Text;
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
        if (special.Kind == RtfCharSpecial::LineBreak && special.Clear >= 0 && special.Clear <= 3) {
            xml += "<w:br w:type=\"textWrapping\"";
            appendAttribute(xml, "w:clear", clears[*special.Clear]);
            xml += "/>";
        } else {
            xml += form.xml;
        }
        xml += "</w:r>";
    }
}

}  // namespace folioport::document
