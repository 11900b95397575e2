#include "components/html/writer/text/StoryWriter.h"

#include <algorithm>

#include "components/html/writer/text/table.h"
#include "components/html/writer/text/textBox.h"
#include "document/model/text/relativeLengths.h"
#include "platform/text/utf8.h"

namespace folioport::html::writer {
namespace {

bool isPageBreak(const document::SeenPiece& piece) {
    const auto* kind = std::get_if<document::SeenBreak>(&piece.content);
    return kind && *kind == document::SeenBreak::page;
}

bool takesRoom(const document::SeenPiece& piece) {
    return !isPageBreak(piece) && !holds_alternative<document::SeenBookmark>(piece.content);
}

// What XHTML 1.1 doesn't allow in `pre`.
bool isTooRichForPre(const document::SeenPiece& piece) {
    return holds_alternative<document::SeenPicture>(piece.content) || piece.property->Subscript.isOn() ||
           piece.property->Superscript.isOn();
}

std::string_view elementOf(const document::RtfParagraphProperty& property, const BlockStyle& style, Pieces pieces) {
    constexpr std::string_view headings[] = {"h1", "h2", "h3", "h4", "h5", "h6"};
    if (property.isHeading()) return headings[std::min<std::size_t>(*property.OutlineLevel, std::size(headings) - 1)];
    const bool isPreformatted = equalIgnoringCase(style.name, document::preformattedStyle);
    return isPreformatted && std::ranges::none_of(pieces, isTooRichForPre) ? "pre" : "p";
}

}  // namespace

void StoryWriter::write(const document::SeenBlock& block) {
    std::visit([&](const auto& kind) { writeBlock(kind); }, block);
}

void StoryWriter::finish() {
    release();
    lists_.closeAll();
    setQuoted(false);
}

// Only between blocks can a page break, so a break inside the text parts the paragraph.
void StoryWriter::writeBlock(const document::SeenParagraph& paragraph) {
    const auto begin = paragraph.pieces.begin(), end = paragraph.pieces.end();
    if (begin != end && std::all_of(begin, end, isPageBreak)) return breakPage();
    auto from = begin;
    do {
        const auto content = std::find_if(from, end, takesRoom);
        const auto nextBreak = std::find_if(content, end, isPageBreak);
        const auto to = std::any_of(nextBreak, end, takesRoom) ? nextBreak : end;
        if (std::any_of(from, content, isPageBreak)) breakPage();
        writePart(paragraph, {from, to}, from == begin);
        if (nextBreak != end) breakPage();
        from = to;
    } while (from != end);
}

void StoryWriter::writeBlock(const document::SeenTable& table) {
    finish();
    writeTable(writing_, table, around_, std::exchange(breaksPage_, false));
}

void StoryWriter::writeBlock(const document::SeenBox& box) {
    finish();
    writeTextBox(writing_, box, around_);
}

void StoryWriter::writePart(const document::SeenParagraph& paragraph, Pieces pieces, bool isFirst) {
    const Ink ink = inkOn(writing_.document.Colors, paragraph.property->Shading, around_.ink);
    BlockTag tag = beginTag(paragraph, pieces, ink);
    std::optional<ItemMarker> marker;
    if (isFirst && !paragraph.listText.empty()) marker = ItemMarker::of(writing_.document, paragraph);

    setQuoted(equalIgnoringCase(writing_.sheet.styleOf(*tag.property).name, "Quote"));
    if (marker && !tag.property->isHeading()) {  // a heading with a number is no list
        const TextLook& look = writing_.looks.of(paragraph.listTextProperty, around_.ink);
        lists_.beginItem(*tag.property, *marker, look, tag.place);
    } else if (isFirst && !marker && !paragraph.listGap.empty() && !tag.property->isHeading()) {
        lists_.continueItem(tag.place);
    } else {
        lists_.closeAll();
    }
    tag.turnsDirection = tag.property->RightToLeft.isOn() != lists_.isRightToLeft();

    LineWriter line(writing_, heldContent_, tag, ink);
    if (marker && !tag.place.hasMarker) line.writeLabel(paragraph);
    for (const document::SeenPiece& piece : pieces) line.write(piece);
    line.finish();
    tag.place.tabDistance = line.tabs().distance();
    tag.place.hasFloatingEnd = line.hasFloatingEnd();
    held_ = std::move(tag);
}

// Releases the paragraph before.
BlockTag StoryWriter::beginTag(const document::SeenParagraph& paragraph, Pieces pieces, Ink ink) {
    BlockTag tag{.element = elementOf(*paragraph.property, writing_.sheet.styleOf(*paragraph.property), pieces),
                 .property = paragraph.property,
                 .text = &blockLookOf(writing_, paragraph, pieces, ink),
                 .place = {.above = {},
                           .below = {},
                           .lineWidth = around_.lineWidth,
                           .beginsPage = std::exchange(breaksPage_, false)},
                 .turnsDirection = false};
    if (hasRelativeLengths(*tag.property))
        tag.property = withLengthsInTwips(writing_.document, *tag.property, tag.text->halfPoints);
    if (held_) {
        held_->place.below = Joint::between(*held_->property, *tag.property);
        tag.place.above = Joint::between(*tag.property, *held_->property);
        release();
    }
    return tag;
}

void StoryWriter::release() {
    if (!held_) return;
    writing_.body.append(writing_.sheet.startTag(*held_)).append(heldContent_);
    writing_.body.append("</").append(held_->element).append(lists_.areOpen() ? ">" : ">\n");
    held_.reset();
    heldContent_.clear();
}

void StoryWriter::setQuoted(bool isQuoted) {
    if (std::exchange(isQuoted_, isQuoted) == isQuoted) return;
    lists_.closeAll();
    writing_.sheet.require("blockquote{margin:0}");
    writing_.body += isQuoted ? "<blockquote>\n" : "</blockquote>\n";
}

void writeStory(Writing& writing, const document::SeenStory& story, Surroundings around) {
    StoryWriter writer(writing, around);
    for (const document::SeenBlock& block : story) writer.write(block);
    writer.finish();
}

}  // namespace folioport::html::writer
