#include "components/html/writer/PageWriter.h"

#include <algorithm>

#include "components/html/writer/markupText.h"
#include "document/model/properties/valueTexts.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::html::writer {
namespace {

constexpr std::string_view pageDeclaration = "<!DOCTYPE html>\n";
constexpr std::string_view chapterDeclaration =
    "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n"
    "<!DOCTYPE html PUBLIC \"-//W3C//DTD XHTML 1.1//EN\" \"http://www.w3.org/TR/xhtml11/DTD/xhtml11.dtd\">\n";

}  // namespace

void PageWriter::begin(const document::RtfSectionProperty& firstSection) {
    const Ink ink = inkOn(ground().value_or(document::RtfColor(0xFFFFFF)));
    constexpr std::int64_t narrowest = 1440;
    const std::int64_t textWidth = std::max(pageTextWidth(firstSection), narrowest);
    writing_.emplace(document_, pictures_, form_ == Form::chapter, textWidth, ink);
    story_.emplace(*writing_, Surroundings{ink, false, textWidth});
}

void PageWriter::header(const document::SeenStory& story) {
    writing_->sheet.require("div.header{margin:0 0 18pt}");
    writeDivision("header", story);
}

void PageWriter::block(const document::SeenBlock& block) {
    story_->write(block);
    body_.add(writing_->body);
}

void PageWriter::note(int, const document::SeenStory& story) {
    if (!std::exchange(isInNotes_, true)) {
        story_->finish();
        writing_->sheet.require("div.notes{margin:18pt 0 0;padding:6pt 0 0;border-top:0.5pt solid;clear:both}");
        writing_->body += "<div class=\"notes\">\n";
    }
    writeStory(*writing_, story, {writing_->ink, false, writing_->textWidth});
    body_.add(writing_->body);
}

void PageWriter::footer(const document::SeenStory& story) {
    story_->finish();
    endNotes();
    writing_->sheet.require("div.footer{margin:18pt 0 0;clear:both}");
    writeDivision("footer", story);
}

void PageWriter::writeDivision(std::string_view className, const document::SeenStory& story) {
    writing_->body.append("<div class=\"").append(className).append("\">\n");
    writeStory(*writing_, story, {writing_->ink, false, writing_->textWidth});
    writing_->body += "</div>\n";
}

void PageWriter::endNotes() {
    if (std::exchange(isInNotes_, false)) writing_->body += "</div>\n";
}

void PageWriter::finish(std::string_view name) {
    story_->finish();
    endNotes();
    body_.addLast(std::move(writing_->body));
    StyleSheet& sheet = writing_->sheet;
    forEachPiece([&](std::string_view piece) {
        sheet.countStyles(piece);
        language_.count(piece);
    });
    sheet.shareStyles();
    head_ = opening(name) + frameRules() + sheet.text() + "</style>\n</head>\n<body>\n<div class=\"basic\">\n";
}

void PageWriter::writeTo(const std::function<void(std::string_view)>& sink) const {
    sink(head_);
    forEachPiece([&](std::string_view piece) { sink(writing_->sheet.withSharedStyles(piece)); });
    sink("</div>\n</body>\n</html>\n");
}

void PageWriter::forEachPiece(const std::function<void(std::string_view)>& use) const {
    body_.forEach(
        [&](std::string_view piece) { use(writing_->anchors.withoutDeadLinks(writing_->blanks.filled(piece))); });
}

BookDetails PageWriter::details() const {
    const document::RtfInformation& information = document_.Information;
    return {std::string(trim(allowedText(information.Title))), allowedText(information.Author),
            language_.among(information), writing_->looks.fontNames()};
}

std::optional<document::RtfColor> PageWriter::ground() const {
    const document::RtfDocumentProperty& property = document_.Property;
    if (!property.ShowBackground.isOn() || !property.PageColor.has_value()) return std::nullopt;
    return document::RtfColor::fromBlueGreenRed(*property.PageColor);
}

// All before the first rule. In HTML an empty language is an unknown one; XHTML 1.1 leaves that out.
std::string PageWriter::opening(std::string_view name) const {
    const BookDetails known = details();
    const bool isChapter = form_ == Form::chapter;

    std::string text(isChapter ? chapterDeclaration : pageDeclaration);
    text += "<html xmlns=\"http://www.w3.org/1999/xhtml\"";
    if (!isChapter || !known.language.empty()) appendAttribute(text, isChapter ? "xml:lang" : "lang", known.language);
    text += isChapter ? ">\n<head>\n"
                      : ">\n<head>\n<meta charset=\"UTF-8\"/>\n"
                        "<meta name=\"viewport\" content=\"width=device-width\"/>\n";
    text += "<title>";
    appendText(text, known.title.empty() ? name : known.title);
    text += "</title>\n";
    if (!known.author.empty()) text += "<meta name=\"author\" content=\"" + EscapeXml(known.author) + "\"/>\n";
    return text + (isChapter ? "<style type=\"text/css\">\n" : "<style>\n");
}

std::string PageWriter::frameRules() const {
    Declarations body;
    const TextLook& usual = *writing_->sheet.usualStyle().text;
    usual.declareFont(body, {});
    if (ground() || usual.color != TextLook().color) body.add("color", usual.color);
    body.add("overflow-wrap", "break-word");
    if (const auto color = ground()) body.add("background-color", colorText(*color));
    if (form_ == Form::chapter) return body.rule("body");

    Declarations text;
    text.add("width", document::twipsText(writing_->textWidth)).add("max-width", "100%").add("margin", "18pt auto");
    return body.rule("body") + text.rule("div.basic");
}

}  // namespace folioport::html::writer
