#include "components/fo/elements/declarations.h"

#include "components/fo/Attributes.h"

namespace folioport::fo {
namespace {

using document::RtfFont;

bool isEastAsian(std::string_view language) {
    return language.starts_with("zh") || language.starts_with("ja") || language.starts_with("ko");
}

void writeSettings(std::string& xml, const document::RtfDocument& document) {
    const document::RtfDocumentProperty& settings = document.Property;
    const bool hasColor = settings.ShowBackground.isOn() && settings.PageColor.has_value();
    startTag(xml, "x:settings")
        .number("mode", settings.CompatibilityMode)
        .twips("default-tab", settings.DefaultTab)
        .flag("add-spaces", settings.HtmlAutoSpacing == 0)
        .flag("mark-after-page-break", settings.SplitPagesByParagraph.isOn())
        .text("page-color", hasColor ? colorText(document::RtfColor::fromBlueGreenRed(*settings.PageColor)) : "")
        .flag("even-and-odd-headers", settings.FacingPages.isOn())
        .flag("mirror-margins", settings.MirrorMargins.isOn())
        .flag("gutter-at-top", settings.GutterAtTop.isOn())
        .flag("hanging-signs", isEastAsian(document.Information.EastAsianLanguage))
        .endElement();
}

std::string_view kindOf(const RtfFont& font) {
    if (font.Pitch == RtfFont::Fixed) return "monospace";
    if (font.Family == RtfFont::Roman) return "serif";
    return font.Family == RtfFont::Swiss || font.Family == RtfFont::Modern ? "sans-serif" : "";
}

void writeFont(std::string& xml, const RtfFont& font) {
    startTag(xml, "x:font")
        .text("name", font.Name)
        .text("alternative", font.AlternativeName)
        .text("kind", kindOf(font))
        .beginContent();
    for (const document::EmbeddedFont& face : font.Embedded) {
        startTag(xml, "x:embedded")
            .text("src", face.File)
            .text("key", face.Key)
            .flag("bold", face.Bold)
            .flag("italic", face.Italic)
            .endElement();
    }
    xml += "</x:font>";
}

}  // namespace

void writeDeclarations(std::string& xml, const document::RtfDocument& document) {
    xml += "<fo:declarations>";
    writeSettings(xml, document);
    for (const RtfFont& font : document.Fonts) writeFont(xml, font);
    xml += "</fo:declarations>";
}

}  // namespace folioport::fo
