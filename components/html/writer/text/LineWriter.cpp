#include "components/html/writer/text/LineWriter.h"

#include "components/html/writer/markupText.h"
#include "components/html/writer/pictures/pictureMarkup.h"
#include "document/model/properties/valueTexts.h"

namespace folioport::html::writer {

namespace {

using document::RtfTab;
using document::SeenPiece;

/// The line style of CSS that fills the way to a stop; empty for none.
std::string_view leaderOf(const RtfTab& stop) {
    switch (stop.Leader.value_or(0)) {
        case RtfTab::Dots:
        case RtfTab::MiddleDots: return "dotted";
        case RtfTab::Hyphens: return "dashed";
        case RtfTab::Underline:
        case RtfTab::Heavy: return "solid";
        default: return {};
    }
}

std::string_view breakMarkup(document::SeenBreak kind) {
    switch (kind) {
        case document::SeenBreak::pastLeft: return "<br style=\"clear:left\"/>";
        case document::SeenBreak::pastRight: return "<br style=\"clear:right\"/>";
        case document::SeenBreak::pastBoth: return "<br style=\"clear:both\"/>";
        default: return "<br/>";
    }
}

}  // namespace

LineWriter::LineWriter(Writing& writing, std::string& markup, const BlockTag& tag, Ink ink)
    : writing_(writing),
      markup_(markup),
      block_(*tag.text),
      ink_(ink),
      isRightToLeft_(tag.property->RightToLeft.isOn()),
      tabs_(*tag.property, itemIndentOf(*tag.property, tag.place.hasMarker), writing.textWidth,
            writing.document.Property.DefaultTab.value_or(0)),
      firstIndent_(tag.place.hasMarker ? 0 : tag.property->FirstIndent.value_or(0)),
      lineStart_(markup.size()) {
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
    leaveText();
    finishEnd();
    if (isLineEmpty_) markup_ += "<br/>";
}

void LineWriter::write(const document::SeenText& text, const SeenPiece& piece) {
    const std::string_view whole = text.text;
    std::size_t written = 0, passed = 0;
    for (std::size_t tab; !isInEnd_ && (tab = whole.find('\t', passed)) != whole.npos; passed = tab + 1) {
        tabs_.passText(whole.substr(passed, tab - passed), block_.halfPoints);
        const RtfTab* stop = text.hasEndTab ? nullptr : tabs_.passTab();
        std::string_view leader = stop ? leaderOf(*stop) : "";
        if (leader.empty() && isUnderlined(piece)) leader = "solid";
        const bool leadsToEnd = text.hasEndTab || (stop && tabs_.isAtEnd(*stop));
        if (!leadsToEnd && leader.empty()) continue;
        write(whole.substr(written, tab - written), piece);
        written = tab;
        if (leadsToEnd) {
            beginEnd(leader);
        } else {
            writeLeader(leader, piece);
            ++written;
        }
    }
    tabs_.passText(whole.substr(passed), block_.halfPoints);
    write(whole.substr(written), piece);
}

void LineWriter::write(std::string_view text, const SeenPiece& piece) {
    if (text.empty()) return;
    beginText(piece);
    appendText(markup_, text);
    isLineEmpty_ = false;
}

// Browsers don't underline tabs.
bool LineWriter::isUnderlined(const SeenPiece& piece) const {
    return writing_.looks.of(piece.property, ink_).decoration.starts_with("underline");
}

void LineWriter::writeLeader(std::string_view leader, const SeenPiece& piece) {
    beginText(piece);
    const auto line = Declarations().add("border-bottom", "1pt " + std::string(leader));
    markup_ += "<span" + writing_.sheet.sharedClass("span", line) + ">\t</span>";
    isLineEmpty_ = false;
}

void LineWriter::write(document::SeenBreak kind, const SeenPiece&) {
    if (kind == document::SeenBreak::page) return;
    finishEnd();
    tabs_.beginLine();
    markup_ += breakMarkup(kind);
    isFirstLine_ = false;
    lineStart_ = tags_ || isLinkOpen_ || isTurned_ ? markup_.npos : markup_.size();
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

void LineWriter::beginText(const SeenPiece& piece) {
    setTurned(piece.property->RightToLeft.isOn() && !isRightToLeft_);
    setLink(piece.link.get());
    setLook(piece.property);
}

void LineWriter::leaveText() {
    setTurned(false);
    setLink(nullptr);
    setTags(nullptr);
}

void LineWriter::beginEnd(std::string_view leader) {
    leaveText();
    writing_.sheet.require("span.end{float:right;tab-size:0;text-indent:0}");
    if (isRightToLeft_) writing_.sheet.require("[dir=rtl] span.end{float:left}");
    leader_ = leader;
    endStart_ = markup_.size();
    markup_ += "<span class=\"end\">";
    isInEnd_ = true;
}

// A leader takes the room between the boxes of what stands before and behind it. They are made only where no element
// of the line before reaches into this one.
void LineWriter::finishEnd() {
    if (!std::exchange(isInEnd_, false)) return;
    leaveText();
    markup_ += "</span>";
    if (leader_.empty() || lineStart_ == markup_.npos) {
        hasFloatingEnd_ = true;
        return;
    }
    writing_.sheet.require("span.led{display:inline-flex;align-items:last baseline;width:100%;border:0 dotted}");
    writing_.sheet.require(
        "span.led::after{content:\"\";order:1;flex:1;min-width:1em;margin:0 3pt;border-width:0 0 1pt;"
        "border-style:inherit}");
    writing_.sheet.require("span.led span.end{order:2;flex:none}");
    Declarations line;
    line.add("border-style", leader_, "dotted");
    if (firstIndent_ != 0 && isFirstLine_) {  // both the box and the text in it are indented
        line.add(isRightToLeft_ ? "margin-right" : "margin-left", document::twipsText(-firstIndent_));
    } else if (firstIndent_ != 0) {
        line.add("text-indent", "0");
    }
    markup_.insert(endStart_, "</span>");
    markup_.insert(lineStart_, "<span class=\"led\"" + line.attribute() + "><span>");
    markup_ += "</span>";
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
