#include "components/layout/flow/spacing.h"

#include <algorithm>

namespace folioport::layout {
namespace {

constexpr Length automaticSpace = points(14);

bool isFloat(const Block& block) { return std::holds_alternative<std::shared_ptr<const Float>>(block); }

const Block* previousInFlow(const Story& blocks, std::size_t index) {
    while (index-- > 0)
        if (!isFloat(blocks[index])) return &blocks[index];
    return nullptr;
}

const Paragraph* leadingParagraph(const Block* block) {
    const auto* table = std::get_if<Table>(block);
    if (!table || table->rows.empty() || table->rows[0].cells.empty() || table->rows[0].cells[0].blocks.empty())
        return nullptr;
    return std::get_if<Paragraph>(&table->rows[0].cells[0].blocks[0]);
}

Length spaceTowards(const Paragraph* other, const Paragraph& self, Length given, bool automatic, bool atEdge) {
    if (other && self.style->contextualSpacing && other->style->name == self.style->name) return 0;
    if (!automatic) return std::max<Length>(given, 0);
    return atEdge || (other && self.list != 0 && other->list == self.list) ? 0 : automaticSpace;
}

}  // namespace

const Block* nextInFlow(const Story& blocks, std::size_t index) {
    while (blocks.has(++index))
        if (!isFloat(blocks[index])) return &blocks[index];
    return nullptr;
}

Neighbours::Neighbours(const Story& blocks, std::size_t index) : self(&std::get<Paragraph>(blocks[index])) {
    const Block *previous = previousInFlow(blocks, index), *next = nextInFlow(blocks, index);
    before = std::get_if<Paragraph>(previous);
    after = std::get_if<Paragraph>(next);
    firstOfTable = leadingParagraph(next);
    isFirst = !previous;
    isLast = !next;
}

Length spaceBefore(const Neighbours& paragraph) {
    const ParagraphStyle& style = *paragraph.self->style;
    return spaceTowards(paragraph.before, *paragraph.self, style.spaceBefore, style.automaticBefore, paragraph.isFirst);
}

Length spaceAfter(const Neighbours& paragraph, Space::Story story) {
    const ParagraphStyle& style = *paragraph.self->style;
    const bool atEdge = paragraph.isLast && story == Space::Story::cell;
    const Paragraph* next = paragraph.after ? paragraph.after : paragraph.firstOfTable;
    return spaceTowards(next, *paragraph.self, style.spaceAfter, style.automaticAfter, atEdge);
}

Length spaceBetween(Length after, const Neighbours& paragraph, const Space& space, const Settings& settings) {
    const Length before = spaceBefore(paragraph);
    const bool isExactOnGrid =
        space.gridPitch > 0 && paragraph.self->style->lineRule == ParagraphStyle::LineRule::exactly;
    return settings.addSpacesBetweenParagraphs || isExactOnGrid ? after + before : std::max(after, before);
}

Length spaceAtTop(const Neighbours& paragraph, BreakToken::Cause cause, const Space& space, const Settings& settings) {
    if (cause == BreakToken::Cause::beginning)
        return spaceBetween(space.spaceAbove, paragraph, space, settings) - space.spaceAbove;
    return paragraph.self->style->pageBreakBefore ? spaceBefore(paragraph) : 0;
}

}  // namespace folioport::layout
