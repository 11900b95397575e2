/*
 * Turns the children of an element into blocks. The reader walks the tree with a stack of places,
 * each holding the format, link and block in force there. Elements with stories of their own are
 * read whole, most often through readStory, and single inline things are added at once; any other
 * element is entered, and its children are read in its format. Text and inline things gather in
 * one open paragraph, which moves to the blocks when a block begins or ends. Anchors wait until
 * there is a paragraph to hold them.
 */
#include "components/layout/tree/reading/readStory.h"

#include <algorithm>
#include <utility>

#include "components/layout/tree/reading/TableReader.h"
#include "components/layout/tree/reading/readDrawing.h"
#include "components/layout/tree/reading/readEquation.h"
#include "components/layout/tree/reading/readFloat.h"
#include "components/layout/tree/reading/readStyles.h"
#include "components/layout/tree/reading/values.h"
#include "platform/object/Failure.h"
#include "platform/text/hasHarmlessScheme.h"
#include "platform/text/utf8.h"

namespace folioport::layout {
namespace {

/// The target of an element with a destination; null for an address whose scheme isn't harmless.
const std::string* readLink(pugi::xml_node link, Document& document) {
    const std::string_view anchor = valueOf(link, "internal-destination");
    const std::string_view address = trim(addressOf(valueOf(link, "external-destination")));
    // The internal destination goes first, and each call adds a string of its own, even for an
    // address that is there already.
    if (!anchor.empty()) return &document.links.emplace_back('#' + std::string(anchor));
    return !address.empty() && hasHarmlessScheme(address) ? &document.links.emplace_back(address) : nullptr;
}

Break readBreak(pugi::xml_node node) {
    const std::string_view clear = valueOf(node, "clear");
    return {choiceOf<Break::Kind>(valueOf(node, "kind"), {"line", "column", "page"}), clear == "left" || clear == "all",
            clear == "right" || clear == "all"};
}

PositionTab readPositionTab(pugi::xml_node node) {
    return {tabKindOf(valueOf(node, "align")), isTrue(node, "to-indents"), leaderOf(valueOf(node, "leader"))};
}

// Turns a run of blanks into one space. `followsBlank` tells whether the text before ended with a
// blank: then " a" gives "a", otherwise " a".
std::string withSingleBlanks(std::string_view text, bool followsBlank) {
    std::string result;
    for (const char letter : text) {
        const bool isBlank = letter == ' ' || letter == '\t' || letter == '\n' || letter == '\r';
        if (!isBlank || !followsBlank) result += isBlank ? ' ' : letter;
        followsBlank = isBlank;
    }
    return result;
}

bool isOnPage(const Position& position) {
    return position.from != Position::From::text && position.from != Position::From::character;
}

/// A paragraph is shaped as a whole, which takes a hundred times its length. What it has beyond this goes on in the
/// next.
constexpr std::size_t longestParagraph = 5'000'000;
// A paragraph of such things alone is full after a million of them.
constexpr std::size_t lettersLikeInline = 5;  // by the memory that they take

}  // namespace

Blocks StoryReader::read(pugi::xml_node node) {
    // addFloat needs to know whether this story is a frame's own.
    isFrame_ = elementOf(node) == "frame"_element;
    readContent({.node = node, .format = format_, .block = format_});
    return finish();
}

void StoryReader::addAnchorsOf(const Paragraph& paragraph) {
    // The paragraph must hold nothing but anchors, as std::get throws for any other content.
    for (const Inline& item : paragraph.inlines) waitingAnchors_.push_back(std::get<Anchor>(item.content).name);
}

// Only a story within this one takes room on the stack.
void StoryReader::readContent(const Place& outer) {
    // The outer place stays at the bottom of the stack and is never passed to `leave`: its element
    // is the caller's business.
    std::vector<Place> open{outer};
    for (pugi::xml_node node = outer.node.first_child(); node || open.size() > 1; node = node.next_sibling()) {
        while (node.type() == pugi::node_element) {
            const Place place = enter(node, open.back());
            // An element that was read whole keeps `node` on itself, so the loop goes on with its
            // sibling and not with its children.
            if (readWhole(place) || readInline(place)) break;
            open.push_back(place);
            node = node.first_child();
        }
        if (node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata) addText(node.value(), open.back());
        if (node) continue;
        // The children are used up, so the walk returns to their parent. The loop's step then goes
        // to the parent's sibling.
        node = open.back().node;
        leave(open.back());
        open.pop_back();
    }
}

// The place comes by value as a copy of the parent's, so whatever isn't set here is inherited,
// such as the link within a `basic-link`.
StoryReader::Place StoryReader::enter(pugi::xml_node node, Place place) {
    place.node = node;
    place.format = reading_.formats.of(node, place.format);
    const TextHash element = elementOf(node);
    if (element == "basic-link"_element) place.link = readLink(node, reading_.document);
    if (element == "block"_element) {
        reading_.checkpoint();
        // This must come before the anchor and `firstBlock` below. Otherwise the anchor could go
        // into the paragraph before, and that paragraph would count as one of this block's.
        endParagraph();
        place.block = place.format;
        place.list = integerOf(valueOf(node, "x:list"), 0, INT32_MAX).value_or(0);
        place.isInBlock = true;
    }
    if (const std::string_view id = valueOf(node, "id"); !id.empty()) {
        waitingAnchors_.emplace_back(id);
        // An inline's anchor has to stand at this very spot in the line, so it is set down at
        // once. Others wait for the next paragraph.
        if (place.isInBlock && element == "inline"_element) paragraph(place);
    }
    place.firstBlock = blocks_.size();
    place.beginsParagraph = !paragraph_;
    return place;
}

/// Reads an element that holds stories of its own; false for any other.
bool StoryReader::readWhole(const Place& place) {
    // Where this gives false, the element is entered like any other: a footnote within a note, a
    // float with neither frame nor drawing and a container in the flow all add their children to
    // this story.
    const pugi::xml_node node = place.node;
    std::shared_ptr<const Float> placed;
    switch (elementOf(node)) {
        case "table"_element: addBlock(readTable(reading_, node, place.format)); return true;
        case "list-item"_element: readListItem(node, place); return true;
        case "footnote"_element:
            if (reading_.note) return false;  // notes have no notes
            readFootnote(node, place);
            return true;
        case "drawing"_element:
        case "external-graphic"_element: addInline(readDrawing(reading_, node), place); return true;
        case "float"_element:
            if ((placed = readFloat(reading_, node))) addFloat(placed, place);
            return placed != nullptr;
        case "block-container"_element:
            if ((placed = readPlacedContainer(reading_, node, place.format))) addBlock(placed);
            return placed != nullptr;
        default: return false;
    }
}

/// Reads an element that is one thing in a line; false for any other.
bool StoryReader::readInline(const Place& place) {
    const pugi::xml_node node = place.node;
    switch (elementOf(node)) {
        case "tab"_element:
        case "leader"_element: addInline(Tab(), place); break;
        case "position-tab"_element: addInline(readPositionTab(node), place); break;
        case "break"_element: addInline(readBreak(node), place); break;
        case "character"_element: addText(valueOf(node, "character"), place); break;
        case "note-separator"_element: addInline(NoteSeparator{isTrue(node, "full-width")}, place); break;
        case "page-number"_element: addPageField(PageField::Kind::page, place); break;
        case "page-count"_element: addPageField(PageField::Kind::pageCount, place); break;
        case "section-page-count"_element: addPageField(PageField::Kind::sectionPageCount, place); break;
        case "page-number-citation"_element: addPageField(PageField::Kind::pageOfAnchor, place); break;
        case "note-number"_element: addPageField(PageField::Kind::noteOnPage, place); break;
        case "math"_element:
            // An equation that comes to nothing adds nothing, but its element still counts as
            // read, so its children don't turn into text.
            if (auto equation = readEquation(reading_, node, place.format)) addInline(std::move(equation), place);
            break;
        case "marker"_element: break;
        default: return false;
    }
    return true;
}

void StoryReader::leave(const Place& place) {
    const TextHash element = elementOf(place.node);
    if (element == "block"_element) endBlock(place);
    // Only a label that opened its paragraph counts. What it gave is then the first `labelLength`
    // inlines, and addText joins no later text to them.
    if (element == "label"_element && place.beginsParagraph && paragraph_) {
        paragraph_->labelLength = paragraph_->inlines.size();
        paragraph_->labelAlignment = tabKindOf(valueOf(place.node, "align"));
    }
}

void StoryReader::endBlock(const Place& place) {
    // A block that gave no blocks yet gets a paragraph, if none is open, so an empty block becomes
    // an empty paragraph. This also makes sure that `firstBlock` exists when breakPageBefore looks
    // at it.
    if (blocks_.size() == place.firstBlock) paragraph(place);
    // This holds for "page" as well as "even-page" and "odd-page". The break stands at the end of
    // the last paragraph, or in a new one after an inner block.
    if (valueOf(place.node, "break-after").ends_with("page")) addInline(Break{Break::Kind::page}, place);
    endParagraph();
    if (place.block.paragraph->pageBreakBefore) breakPageBefore(place.firstBlock);
}

// A block may hold nothing but other blocks.
void StoryReader::breakPageBefore(std::size_t block) {
    Paragraph* first = std::get_if<Paragraph>(&blocks_[block]);
    if (!first || first->style->pageBreakBefore) return;
    // Paragraphs of a block share their style, so the flag is set on a copy, and only the first
    // one gets it.
    ParagraphStyle style = *first->style;
    style.pageBreakBefore = true;
    first->style = reading_.formats.one(style);
}

// The label's paragraph becomes the label of the body's first, which hangs by the list's distance.
void StoryReader::readListItem(pugi::xml_node node, const Place& place) {
    constexpr Length usualDistance = points(24);
    // The distance is an attribute of the list, which is the item's parent.
    const Length distance = lengthOf(node.parent(), "provisional-distance-between-starts", usualDistance);
    ParagraphStyle style = *place.format.paragraph;
    style.startIndent += distance;
    Format inBody = place.format;
    inBody.paragraph = reading_.formats.one(style);

    Blocks label = readStory(reading_, childOf(node, "list-item-label"), place.format);
    Blocks body = readStory(reading_, childOf(node, "list-item-body"), inBody);
    Paragraph* sign = label.empty() ? nullptr : std::get_if<Paragraph>(&label.back());
    Paragraph* text = body.empty() ? nullptr : std::get_if<Paragraph>(&body.front());
    // If the body begins with a table, say, the label stays a paragraph of its own before it.
    if (sign && text) {
        sign->inlines.push_back({Tab(), sign->mark});
        text->inlines.insert(text->inlines.begin(), sign->inlines.begin(), sign->inlines.end());
        text->labelLength = sign->inlines.size();
        style = *text->style;
        // With a distance of 24 pt in a list without indent, the body starts at 24 pt and its
        // first line at 24 - 24 = 0, where the label stands. The tab then leads to the body's
        // text.
        style.firstIndent = -distance;
        text->style = reading_.formats.one(style);
        label.pop_back();
    }
    for (Blocks* part : {&label, &body})
        for (Block& block : *part) addBlock(std::move(block));
}

void StoryReader::readFootnote(pugi::xml_node node, const Place& place) {
    const auto note = std::make_shared<Footnote>();
    // While this is set, number fields in the mark and the body refer to this note, and readWhole
    // takes no footnote within it.
    reading_.note = note.get();
    // The mark goes into the paragraph around the footnote, just before the note itself.
    if (const pugi::xml_node mark = childOf(node, "inline")) readContent(enter(mark, place));
    note->blocks = readStory(reading_, childOf(node, "footnote-body"));
    reading_.document.notes.push_back(note);
    reading_.note = nullptr;
    addInline(note, place);
}

void StoryReader::addPageField(PageField::Kind kind, const Place& place) {
    const pugi::xml_node node = place.node;
    using Kind = PageField::Kind;
    PageField field{.kind = kind,
                    .format = integerOf(valueOf(node, "x:number-format"), 0, UINT8_MAX),
                    .anchor = std::string(valueOf(node, "ref-id")),
                    .note = kind == Kind::noteOnPage ? reading_.note : nullptr,
                    .stored = std::string(valueOf(node, "x:stored"))};
    // Outside a note there is none to number, so the stored text is shown as plain text.
    if (kind == Kind::noteOnPage && !field.note) return addText(field.stored, place);
    addInline(std::move(field), place);
}

void StoryReader::addText(std::string_view text, const Place& place) {
    while (length_ + text.size() > longestParagraph) {
        // With 4,999,998 bytes in the paragraph, two more fit. If the third byte of the text
        // continues a character, the cut moves back to where that character begins. The rest goes
        // into a new paragraph.
        std::size_t end = longestParagraph - std::min(length_, longestParagraph);
        while (end > 0 && (text[end] & 0xC0) == 0x80) --end;  // a character stays whole
        addText(text.substr(0, end), place);
        endParagraph();
        text.remove_prefix(end);
    }
    const bool collapses = place.format.collapsesBlanks;
    // Blanks between blocks don't open a paragraph. Within a block that keeps its blanks they do.
    if (text.empty() || (!paragraph_ && (collapses || !place.isInBlock) && trim(text).empty())) return;
    std::vector<Inline>& inlines = paragraph(place).inlines;
    std::string* before =
        inlines.size() > paragraph_->labelLength ? std::get_if<std::string>(&inlines.back().content) : nullptr;
    // A paragraph that is still empty counts as following a blank, so collapsed text doesn't begin
    // with one.
    std::string own =
        collapses ? withSingleBlanks(text, inlines.empty() || (before && before->ends_with(' '))) : std::string(text);
    // Taken here because `own` is moved from below.
    const std::size_t size = own.size();
    // Text of the same style and link grows the last inline, so a run that comes in pieces stays
    // one.
    if (before && inlines.back().style == place.format.text && inlines.back().link == place.link) {
        *before += own;
    } else if (size > 0) {
        addInline(std::move(own), place);
    }
    length_ += size;
}

void StoryReader::addInline(Inline::Content content, const Place& place) {
    if (length_ >= longestParagraph) endParagraph();
    length_ += lettersLikeInline;
    paragraph(place).inlines.push_back({std::move(content), place.format.text, place.link});
}

/// What a frame's paragraph places on the page stands behind the frame: it doesn't move with it.
void StoryReader::addFloat(const std::shared_ptr<const Float>& placed, const Place& place) {
    // Only a float that is placed on the page in both directions is set aside. Any other stays in
    // the frame's story.
    if (isFrame_ && isOnPage(placed->horizontal) && isOnPage(placed->vertical)) {
        reading_.besideFrame.push_back(placed);
        return;
    }
    place.isInBlock ? addInline(placed, place) : addBlock(placed);
    if (!std::holds_alternative<Frame>(placed->content)) return;
    // The list is emptied before the loop because addFloat may add to it again, when this story is
    // a frame's too.
    for (const auto& beside : std::exchange(reading_.besideFrame, {})) addFloat(beside, place);
}

void StoryReader::addBlock(Block block) {
    endParagraph();
    blocks_.push_back(std::move(block));
}

// Gives the open paragraph or opens one in the style of the innermost block. The waiting anchors
// go in first, so they stand before whatever the caller adds.
Paragraph& StoryReader::paragraph(const Place& place) {
    if (!paragraph_)
        paragraph_ = Paragraph{.style = place.block.paragraph, .mark = place.block.text, .list = place.list};
    for (std::string& name : std::exchange(waitingAnchors_, {}))
        paragraph_->inlines.push_back({Anchor{std::move(name)}, place.format.text});
    return *paragraph_;
}

void StoryReader::endParagraph() {
    if (!paragraph_) return;
    paragraph_->inlines.shrink_to_fit();
    blocks_.emplace_back(std::move(*paragraph_));
    // An optional that was moved from still holds a value, so without the reset the paragraph
    // would seem open.
    paragraph_.reset();
    length_ = 0;
}

Blocks readStory(FoReading& reading, pugi::xml_node node, const Format& format) {
    constexpr int deepestStory = 420;  // the writer nests 200 tables, and each may lie in a frame
    // The 420th story within another is still read, and the next one throws, before the nested
    // calls can use up the stack.
    if (++reading.storyDepth > deepestStory) throw Failure(errorFileFormat, "the text is nested too deeply");
    Blocks blocks = StoryReader(reading, format).read(node);
    --reading.storyDepth;
    return blocks;
}

}  // namespace folioport::layout
