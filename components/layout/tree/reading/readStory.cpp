#include "components/layout/tree/reading/readStory.h"

#include <utility>

#include "components/layout/tree/reading/readDrawing.h"
#include "components/layout/tree/reading/readEquation.h"
#include "components/layout/tree/reading/readFloat.h"
#include "components/layout/tree/reading/readStyles.h"
#include "components/layout/tree/reading/readTable.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::layout {
namespace {

Break readBreak(pugi::xml_node node) {
    const std::string_view clear = valueOf(node, "clear");
    return {choiceOf<Break::Kind>(valueOf(node, "kind"), {"line", "column", "page"}), clear == "left" || clear == "all",
            clear == "right" || clear == "all"};
}

PositionTab readPositionTab(pugi::xml_node node) {
    return {tabKindOf(valueOf(node, "align")), isTrue(node, "to-indents"), leaderOf(valueOf(node, "leader"))};
}

std::string withSingleBlanks(std::string_view text, bool followsBlank) {
    std::string result;
    for (const char letter : text) {
        const bool isBlank = letter == ' ' || letter == '\t' || letter == '\n' || letter == '\r';
        if (!isBlank || !followsBlank) result += isBlank ? ' ' : letter;
        followsBlank = isBlank;
    }
    return result;
}

/// Gathers blocks. Inline content opens a paragraph, which the next block or the end of its own block ends.
class StoryReader {
public:
    explicit StoryReader(FoReading& reading) : reading_(reading) {}

    Blocks read(pugi::xml_node node, const Format& format) {
        readChildren(node, {.format = format, .block = format});
        endParagraph();
        return std::move(blocks_);
    }

private:
    /// What holds for the content of an element.
    struct Place {
        Format format;
        Format block;  // of the innermost one
        const std::string* link = nullptr;
        std::int32_t list = 0;
        bool isInBlock = false;
    };

    void readChildren(pugi::xml_node node, const Place& place);
    void readElement(pugi::xml_node node, Place place);
    void readInline(pugi::xml_node node, const Place& place);
    void readBlock(pugi::xml_node node, Place place);
    void readLabel(pugi::xml_node node, const Place& place);
    void readListItem(pugi::xml_node node, const Place& place);
    void readFootnote(pugi::xml_node node, const Place& place);
    void readPageField(pugi::xml_node node, PageField::Kind kind, const Place& place);
    void breakPageBefore(std::size_t block);

    void addText(std::string_view text, const Place& place);
    void addInline(Inline::Content content, const Place& place);
    void addBlock(Block block);
    Paragraph& paragraph(const Place& place);
    void endParagraph();

    FoReading& reading_;
    Blocks blocks_;
    std::optional<Paragraph> paragraph_;  // that is open
    std::vector<std::string_view> waitingAnchors_;
};

void StoryReader::readChildren(pugi::xml_node node, const Place& place) {
    for (pugi::xml_node child = node.first_child(); child; child = child.next_sibling()) {
        const pugi::xml_node_type type = child.type();
        if (type == pugi::node_element) readElement(child, place);
        if (type == pugi::node_pcdata || type == pugi::node_cdata) addText(child.value(), place);
    }
}

void StoryReader::readElement(pugi::xml_node node, Place place) {
    place.format = reading_.formats.of(node, place.format);
    const TextHash element = elementOf(node);
    if (element == "block"_element) endParagraph();
    if (const std::string_view id = valueOf(node, "id"); !id.empty() && reading_.links.isWantedAnchor(node, id)) {
        waitingAnchors_.push_back(id);
        if (place.isInBlock && element == "inline"_element) paragraph(place);
    }
    switch (element) {
        case "block"_element: return readBlock(node, place);
        case "table"_element: return addBlock(readTable(reading_, node, place.format));
        case "list-item"_element: return readListItem(node, place);
        case "label"_element: return readLabel(node, place);
        case "footnote"_element: return readFootnote(node, place);
        case "basic-link"_element: place.link = reading_.links.targetOf(node); return readChildren(node, place);
        case "float"_element:
            if (auto placed = readFloat(reading_, node))
                return place.isInBlock ? addInline(placed, place) : addBlock(placed);
            return readChildren(node, place);
        case "block-container"_element:
            if (auto placed = readPlacedContainer(reading_, node, place.format)) return addBlock(placed);
            return readChildren(node, place);
        case "marker"_element: return;
        default: return readInline(node, place);
    }
}

void StoryReader::readInline(pugi::xml_node node, const Place& place) {
    switch (elementOf(node)) {
        case "tab"_element:
        case "leader"_element: return addInline(Tab(), place);
        case "position-tab"_element: return addInline(readPositionTab(node), place);
        case "break"_element: return addInline(readBreak(node), place);
        case "character"_element: return addText(valueOf(node, "character"), place);
        case "note-separator"_element: return addInline(NoteSeparator{isTrue(node, "full-width")}, place);
        case "page-number"_element: return readPageField(node, PageField::Kind::page, place);
        case "page-count"_element: return readPageField(node, PageField::Kind::pageCount, place);
        case "section-page-count"_element: return readPageField(node, PageField::Kind::sectionPageCount, place);
        case "page-number-citation"_element: return readPageField(node, PageField::Kind::pageOfAnchor, place);
        case "note-number"_element: return readPageField(node, PageField::Kind::noteOnPage, place);
        case "drawing"_element:
        case "external-graphic"_element: return addInline(readDrawing(reading_, node), place);
        case "math"_element:
            if (auto equation = readEquation(reading_, node, place.format)) addInline(std::move(equation), place);
            return;
        default: return readChildren(node, place);
    }
}

void StoryReader::readBlock(pugi::xml_node node, Place place) {
    const std::size_t first = blocks_.size();
    place.block = place.format;
    place.list = integerOf(valueOf(node, "x:list"), 0, INT32_MAX).value_or(0);
    place.isInBlock = true;
    readChildren(node, place);
    if (blocks_.size() == first) paragraph(place);
    if (valueOf(node, "break-after").ends_with("page")) addInline(Break{Break::Kind::page}, place);
    endParagraph();
    if (place.block.paragraph->pageBreakBefore) breakPageBefore(first);
}

// A block may hold nothing but other blocks.
void StoryReader::breakPageBefore(std::size_t block) {
    Paragraph* first = std::get_if<Paragraph>(&blocks_[block]);
    if (!first || first->style->pageBreakBefore) return;
    ParagraphStyle style = *first->style;
    style.pageBreakBefore = true;
    first->style = reading_.formats.one(style);
}

void StoryReader::readLabel(pugi::xml_node node, const Place& place) {
    const bool beginsParagraph = !paragraph_;
    readChildren(node, place);
    if (!beginsParagraph || !paragraph_) return;
    paragraph_->labelLength = paragraph_->inlines.size();
    paragraph_->labelAlignment = tabKindOf(valueOf(node, "align"));
}

// The label's paragraph becomes the label of the body's first, which hangs by the list's distance.
void StoryReader::readListItem(pugi::xml_node node, const Place& place) {
    constexpr Length usualDistance = points(24);
    const Length distance = lengthOf(node.parent(), "provisional-distance-between-starts", usualDistance);
    ParagraphStyle style = *place.format.paragraph;
    style.startIndent += distance;
    Format inBody = place.format;
    inBody.paragraph = reading_.formats.one(style);

    Blocks label = readStory(reading_, childOf(node, "list-item-label"), place.format);
    Blocks body = readStory(reading_, childOf(node, "list-item-body"), inBody);
    Paragraph* sign = label.empty() ? nullptr : std::get_if<Paragraph>(&label.back());
    Paragraph* text = body.empty() ? nullptr : std::get_if<Paragraph>(&body.front());
    if (sign && text) {
        sign->inlines.push_back({Tab(), sign->mark});
        text->inlines.insert(text->inlines.begin(), sign->inlines.begin(), sign->inlines.end());
        text->labelLength = sign->inlines.size();
        style = *text->style;
        style.firstIndent = -distance;
        text->style = reading_.formats.one(style);
        label.pop_back();
    }
    for (Blocks* part : {&label, &body})
        for (Block& block : *part) addBlock(std::move(block));
}

void StoryReader::readFootnote(pugi::xml_node node, const Place& place) {
    if (reading_.note) return readChildren(node, place);  // notes have no notes
    const auto note = std::make_shared<Footnote>();
    reading_.note = note.get();
    if (const pugi::xml_node mark = childOf(node, "inline")) readElement(mark, place);
    note->blocks = readStory(reading_, childOf(node, "footnote-body"));
    reading_.note = nullptr;
    addInline(note, place);
}

void StoryReader::readPageField(pugi::xml_node node, PageField::Kind kind, const Place& place) {
    using Kind = PageField::Kind;
    PageField field{.kind = kind,
                    .format = integerOf(valueOf(node, "x:number-format"), 0, UINT8_MAX),
                    .anchor = std::string(valueOf(node, "ref-id")),
                    .note = kind == Kind::noteOnPage ? reading_.note : nullptr,
                    .stored = std::string(valueOf(node, "x:stored"))};
    const bool leadsNowhere = (kind == Kind::pageOfAnchor && !reading_.links.hasAnchor(field.anchor)) ||
                              (kind == Kind::noteOnPage && !field.note);
    if (leadsNowhere) return addText(field.stored, place);
    reading_.document.needsTwoPasses |= kind != Kind::page && kind != Kind::noteOnPage;
    addInline(std::move(field), place);
}

void StoryReader::addText(std::string_view text, const Place& place) {
    const bool collapses = place.format.collapsesBlanks;
    if (text.empty() || (!paragraph_ && (collapses || !place.isInBlock) && trim(text).empty())) return;
    std::vector<Inline>& inlines = paragraph(place).inlines;
    std::string* before =
        inlines.size() > paragraph_->labelLength ? std::get_if<std::string>(&inlines.back().content) : nullptr;
    std::string own =
        collapses ? withSingleBlanks(text, inlines.empty() || (before && before->ends_with(' '))) : std::string(text);
    if (before && inlines.back().style == place.format.text && inlines.back().link == place.link) {
        *before += own;
    } else if (!own.empty()) {
        addInline(std::move(own), place);
    }
}

void StoryReader::addInline(Inline::Content content, const Place& place) {
    paragraph(place).inlines.push_back({std::move(content), place.format.text, place.link});
}

void StoryReader::addBlock(Block block) {
    endParagraph();
    blocks_.push_back(std::move(block));
}

Paragraph& StoryReader::paragraph(const Place& place) {
    if (!paragraph_)
        paragraph_ = Paragraph{.style = place.block.paragraph, .mark = place.block.text, .list = place.list};
    for (const std::string_view name : waitingAnchors_)
        paragraph_->inlines.push_back({Anchor{std::string(name)}, place.format.text});
    waitingAnchors_.clear();
    return *paragraph_;
}

void StoryReader::endParagraph() {
    if (!paragraph_) return;
    paragraph_->inlines.shrink_to_fit();
    blocks_.emplace_back(std::move(*paragraph_));
    paragraph_.reset();
}

}  // namespace

Blocks readStory(FoReading& reading, pugi::xml_node node, const Format& format) {
    constexpr int deepestStory = 420;  // the writer nests 200 tables, and each may lie in a frame
    if (++reading.storyDepth > deepestStory) throw Failure(errorFileFormat, "the text is nested too deeply");
    Blocks blocks = StoryReader(reading).read(node, format);
    --reading.storyDepth;
    return blocks;
}

}  // namespace folioport::layout
