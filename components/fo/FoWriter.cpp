#include "components/fo/FoWriter.h"

#include "components/fo/Attributes.h"
#include "components/fo/elements/writeNote.h"

namespace folioport::fo {
namespace {

using document::RtfFont;

bool isEastAsian(std::string_view language) {
    return language.starts_with("zh") || language.starts_with("ja") || language.starts_with("ko");
}

std::string_view eastAsianLanguage(const document::RtfInformation& information) {
    if (isEastAsian(information.EastAsianLanguage)) return information.EastAsianLanguage;
    return isEastAsian(information.Language) ? information.Language : "";
}

void writeSettings(std::string& xml, const document::RtfDocument& document) {
    const document::RtfDocumentProperty& settings = document.Property;
    const bool hasColor = settings.ShowBackground.isOn() && settings.PageColor.has_value();
    startTag(xml, "x:settings")
        .number("mode", settings.CompatibilityMode)
        .twips("default-tab", settings.DefaultTab)
        .flag("add-spaces", settings.HtmlAutoSpacing == 0)
        .flag("mark-after-page-break", settings.SplitPagesByParagraph.isOn())
        .flag("trailing-underline", settings.TrailingUnderline.isOn())
        .text("page-color", hasColor ? colorText(document::RtfColor::fromBlueGreenRed(*settings.PageColor)) : "")
        .flag("even-and-odd-headers", settings.FacingPages.isOn())
        .flag("mirror-margins", settings.MirrorMargins.isOn())
        .flag("gutter-at-top", settings.GutterAtTop.isOn())
        .flag("hanging-signs", isEastAsian(document.Information.EastAsianLanguage))
        .text("language", eastAsianLanguage(document.Information))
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

/// The settings of the document, and what is known of its fonts.
void writeDeclarations(std::string& xml, const document::RtfDocument& document) {
    xml += "<fo:declarations>";
    writeSettings(xml, document);
    for (const RtfFont& font : document.Fonts) writeFont(xml, font);
    xml += "</fo:declarations>";
}

}  // namespace

void FoWriter::beginSection(const document::RtfSectionProperty& section) {
    const bool isFirst = !body_;
    if (!isFirst) sections_.end();
    if (take_ && !isFirst) take_(std::exchange(writing_.xml, {}));
    writing_.noteNumbers.beginSection(writing_.document.Property, section);
    sections_.begin(section);
    if (take_) writing_.xml.insert(0, isFirst ? head() : sections_.takeMasters());
    body_.emplace(writing_, Frames::floating);
    if (isFirst) body_->addAnchor("_top");  // links may lead there without a bookmark
}

void FoWriter::item(document::TextItem item) {
    constexpr std::size_t pieceSize = 64 << 10;
    if (body_) body_->write(item);
    if (take_ && writing_.xml.size() > pieceSize) take_(std::exchange(writing_.xml, {}));
}

// The sequence stays open: endnotes may follow.
void FoWriter::endSection(document::RtfSectionProperty) {
    body_->finish();
    if (writing_.document.Property.EndnotePosition == document::RtfDocumentProperty::SectionEnd)
        writeEndnotes(writing_);
}

std::string FoWriter::finish() {
    body_->finish();
    writeEndnotes(writing_);
    sections_.end();
    writing_.xml += "</fo:root>";
    if (!take_) writing_.xml.insert(0, head());  // only now all page masters are known
    return std::move(writing_.xml);
}

std::string FoWriter::head() {
    std::string head;
    startTag(head, "fo:root")
        .text("xmlns:fo", "http://www.w3.org/1999/XSL/Format")
        .text("xmlns:x", "urn:folioport:layout")
        .text("white-space-collapse", "false")
        .text("white-space-treatment", "preserve")
        .markup(writing_.textAttributes.ofRoot())
        .beginContent();
    head += sections_.takeMasters();
    writeDeclarations(head, writing_.document);
    return head;
}

}  // namespace folioport::fo
