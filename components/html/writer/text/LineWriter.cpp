#include "components/html/writer/text/LineWriter.h"

#include "components/html/writer/markupText.h"
#include "components/html/writer/pictures/pictureMarkup.h"

namespace folioport::html::writer {

using document::SeenPiece;

LineWriter::LineWriter(Writing& writing, std::string& markup, const BlockTag& tag, Ink ink)
    : writing_(writing),
      markup_(markup),
      block_(*tag.text),
      ink_(ink),
      isRightToLeft_(tag.property->RightToLeft.isOn()),
      tabs_(*tag.property, itemIndentOf(*tag.property, tag.place.hasMarker), writing.textWidth) {
    if (tag.place.hasMarker) tabs_.beginLine();
}

void LineWriter::writeLabel(const document::SeenParagraph& paragraph) {
    setLook(paragraph.listTextProperty);
    appendText(markup_, paragraph.listText);
    markup_ += paragraph.listGap;
    tabs_.passText(paragraph.listText, block_.halfPoints);
    if (paragraph.listGap == "\t") tabs_.passTab();
    isLineEmpty_ = false;
}

void LineWriter::write(const SeenPiece& piece) {
    std::visit([&](const auto& content) { write(content, piece); }, piece.content);
}

// A browser gives an empty last line no height.
void LineWriter::finish() {
    setTurned(false);
    setLink(nullptr);
    setTags(nullptr);
    setFloating(false);
    if (isLineEmpty_) markup_ += "<br/>";
}

void LineWriter::write(const document::SeenText& text, const SeenPiece& piece) {
    std::size_t written = 0, passed = 0;
    for (std::size_t tab; (tab = text.text.find('\t', passed)) != text.text.npos; passed = tab + 1) {
        tabs_.passText(std::string_view(text.text).substr(passed, tab - passed), block_.halfPoints);
        if (!tabs_.passTab() || isFloating_) continue;
        write(std::string_view(text.text).substr(written, tab - written), piece);
        setFloating(true);
        written = tab;
    }
    tabs_.passText(std::string_view(text.text).substr(passed), block_.halfPoints);
    write(std::string_view(text.text).substr(written), piece);
}

void LineWriter::write(std::string_view text, const SeenPiece& piece) {
    if (text.empty()) return;
    setTurned(piece.property->RightToLeft.isOn() && !isRightToLeft_);
    setLink(piece.link.get());
    setLook(piece.property);
    appendText(markup_, text);
    isLineEmpty_ = false;
}

void LineWriter::write(document::SeenBreak kind, const SeenPiece&) {
    if (kind == document::SeenBreak::page) return;
    setFloating(false);
    tabs_.beginLine();
    markup_ += "<br/>";
    isLineEmpty_ = true;
}

void LineWriter::write(const document::SeenBookmark& bookmark, const SeenPiece&) {
    constexpr std::string_view placeOfLatestEdit = "_GoBack";
    if (bookmark.name == placeOfLatestEdit) return;
    const std::string& id = writing_.anchors.idOfBookmark(bookmark.name);
    if (writing_.anchors.place(id)) markup_.append("<span id=\"").append(id).append("\"></span>");
}

void LineWriter::write(const document::SeenPicture& picture, const SeenPiece& piece) {
    setLink(piece.link.get());
    setTags(nullptr);
    markup_ += pictureMarkup(writing_, picture);
    isLineEmpty_ = false;
}

void LineWriter::write(const document::SeenNoteMark& mark, const SeenPiece& piece) {
    const std::string number = std::to_string(mark.number);
    std::string own = "mark-" + number, other = "note-" + number;
    if (mark.isInNote) own.swap(other);
    setLink(nullptr);
    setTags(nullptr);
    beginLink("<a href=\"#" + other + (writing_.anchors.place(own) ? "\" id=\"" + own : "") + "\">");
    setLook(piece.property);
    markup_ += mark.text();
    setLink(nullptr);
    isLineEmpty_ = false;
}

void LineWriter::setFloating(bool isFloating) {
    if (std::exchange(isFloating_, isFloating) == isFloating) return;
    setTurned(false);
    setLink(nullptr);
    setTags(nullptr);
    if (isFloating) {
        writing_.sheet.require("span.end{float:right;tab-size:0;text-indent:0}");
        if (isRightToLeft_) writing_.sheet.require("[dir=rtl] span.end{float:left}");
        hasFloatingEnd_ = true;
    }
    markup_ += isFloating ? "<span class=\"end\">" : "</span>";
}

void LineWriter::setTurned(bool isTurned) {
    if (std::exchange(isTurned_, isTurned) == isTurned) return;
    setLink(nullptr);
    setTags(nullptr);
    markup_ += isTurned ? "<span dir=\"rtl\">" : "</span>";
}

void LineWriter::setLink(const document::HyperlinkInstruction* link) {
    if (link && link == link_) return;
    link_ = link;
    if (std::exchange(isLinkOpen_, false)) {
        setTags(nullptr);
        markup_ += "</a>";
    }
    if (link) beginLink(writing_.anchors.startTag(*link));
}

// A link looks as its text does in the document.
void LineWriter::beginLink(std::string_view startTag) {
    if (startTag.empty()) return;
    writing_.sheet.require("a{color:inherit;text-decoration:none}");
    setTags(nullptr);
    markup_ += startTag;
    isLinkOpen_ = true;
}

void LineWriter::setLook(const document::Shared<document::RtfCharProperty>& property) {
    const TextLook& look = writing_.looks.of(property, ink_);
    if (!look.own.script.empty()) writing_.sheet.require("sub,sup{line-height:0}");
    setTags(&writing_.looks.tagsOf(look, block_));
}

void LineWriter::setTags(const RunTags* tags) {
    if (tags == tags_) return;
    if (tags_) markup_ += tags_->end;
    if (tags) markup_ += tags->start;
    tags_ = tags;
}

}  // namespace folioport::html::writer
