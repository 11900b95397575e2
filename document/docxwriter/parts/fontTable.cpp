#include <unordered_set>

#include "document/docxwriter/package/partFiles.h"
#include "document/docxwriter/parts/documentParts.h"
#include "document/docxwriter/properties/Children.h"
#include "document/model/FieldTable.h"
#include "document/model/tables/fontFields.h"
#include "platform/text/hexadecimal.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {
namespace {

constexpr std::string_view fontSequence[] = {"w:altName", "w:panose1", "w:charset", "w:family", "w:pitch"};
static_assert(Children::covers(fontSequence, fontFields));

std::string fontText(const RtfFont& font, std::string_view name) {
    Children children(fontSequence);
    if (!font.AlternativeName.empty()) children.set("w:altName", font.AlternativeName);
    if (font.hasValidPanose()) children.set("w:panose1", font.Panose);
    if (font.CharacterSet >= 0 && font.CharacterSet <= 255)
        children.set("w:charset", hexadecimal(*font.CharacterSet, 2, Letters::upperCase));
    children.setFields(font);
    std::string xml = "<w:font";
    appendAttribute(xml, "w:name", name);
    return xml.append(">").append(children.text()).append("</w:font>");
}

}  // namespace

void writeFontTable(Package& package) {
    const RtfDocument& document = package.document;
    std::string xml = "<w:fonts";
    xml.append(textNamespaces).append(">");
    const RtfFont* standard = document.Fonts.GetFont(document.Property.DefaultFont);
    const std::string_view standardName =
        standard && !standard->Name.empty() ? std::string_view(standard->Name) : "Arial";
    std::unordered_set<std::string_view> names;
    for (const RtfFont& font : document.Fonts) {
        const std::string_view name = font.Name.empty() ? standardName : font.Name;
        if (names.insert(name).second) xml += fontText(font, name);
    }
    if (names.empty()) {
        RtfFont font;
        font.Family = RtfFont::Roman;
        xml += fontText(font, "Times New Roman");
    }
    xml += "</w:fonts>";
    writePart(package.word / "fontTable.xml", xml);
    package.contentTypes.AddOverride("/word/fontTable.xml", "wordprocessingml.fontTable");
    package.main.relationships.AddRelationship("fontTable", "fontTable.xml");
}

}  // namespace folioport::document
