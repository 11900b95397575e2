#include "components/layout/flow/keeps.h"

namespace folioport::layout {

bool keepsWithNext(const Block& block) {
    if (const auto* paragraph = std::get_if<Paragraph>(&block)) return paragraph->style->keepNext;
    const auto* table = std::get_if<Table>(&block);
    return !table || (!table->rows.empty() && keepsWithNext(table->rows.back()));  // a float stays with its anchor
}

bool keepsWithNext(const Row& row) {
    if (row.cells.empty() || row.cells.front().blocks.empty()) return false;
    const auto* first = std::get_if<Paragraph>(&row.cells.front().blocks.front());
    return first && first->style->keepNext;
}

std::size_t linesThatStay(const ParagraphStyle& style, const ParagraphBreak& at) {
    if (style.keepLines && at.atBeginning && !at.mustTake) return 0;
    if (!at.controlsWidows || at.fitting == 0) return at.fitting;
    const std::size_t lines = at.fitting - (at.oneLineLeft ? 1 : 0);
    if (lines >= 2 || (lines == 1 && !at.atBeginning)) return lines;
    return at.mustTake ? at.fitting : 0;
}

}  // namespace folioport::layout
