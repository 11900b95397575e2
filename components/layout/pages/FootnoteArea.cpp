#include "components/layout/pages/FootnoteArea.h"

#include <algorithm>

namespace folioport::layout {
namespace {

Length heightWithSpace(const Flowed& flowed) { return flowed.height + flowed.spaceAfter; }

}  // namespace

FootnoteArea::FootnoteArea(const Document& document, const Space& column, WaitingNotes earlier,
                           const LayoutContext& context)
    : document_(document), space_(column), notes_(std::move(earlier)), context_(context) {
    space_.story = Space::Story::note;
    space_.atTop = true;
    space_.spaceAbove = space_.gridPitch = 0;
    space_.floats = {};
    if (notes_.empty()) return;
    const Set all = set(space_.height, false);
    earlierHeight_ = all.left.empty() ? all.height : space_.height;
}

Flowed FootnoteArea::flow(const Blocks& blocks, const BreakToken& from, Length height) const {
    return flowBlocks(blocks, from, space_.within({0, 0, space_.width, height}), context_);
}

Flowed FootnoteArea::separator() const {
    const bool continued = !notes_.empty() && !notes_.front().from.isAtBeginning();
    return flow(continued ? document_.continuationSeparator : document_.footnoteSeparator, {}, space_.height);
}

Length FootnoteArea::roomForText() const { return space_.height - earlierHeight_; }

Length FootnoteArea::roomForText(const Boxes& text) const {
    std::vector<std::pair<Rect, const Footnote*>> marks;
    forEachBox<const Footnote*>(text, [&](const Footnote* note, const Rect& line) { marks.emplace_back(line, note); });
    std::ranges::stable_sort(marks, {}, [](const auto& mark) { return mark.first.y; });

    Length room = roomForText();
    if (marks.empty()) return room;
    Length free = notes_.empty() ? room - heightWithSpace(separator()) : room;
    for (const auto& [line, note] : marks) {
        const Flowed whole = flow(note->blocks, {}, space_.height);
        const bool fitsWhole = !whole.next && line.bottom() + whole.height <= free;
        if (!fitsWhole && line.bottom() + flow(note->blocks, {}, 0).height > free) return std::min(room, line.y);
        free -= whole.next ? space_.height : heightWithSpace(whole);
        room = std::max(line.bottom(), free);
    }
    return room;
}

void FootnoteArea::addNotesOf(const Boxes& text) {
    forEachBox<const Footnote*>(text, [&](const Footnote* note, const Rect&) { notes_.push_back({note}); });
}

FootnoteArea::Set FootnoteArea::set(Length room, bool mustTake) const {
    if (notes_.empty()) return {};
    Flowed line = separator();
    Set result{std::move(line.boxes), heightWithSpace(line)};
    for (auto waiting = notes_.begin(); waiting != notes_.end(); ++waiting) {
        const bool isFirst = waiting == notes_.begin();
        Flowed note = flow(waiting->note->blocks, waiting->from, std::max<Length>(room - result.height, 0));
        if (result.height + note.height > room && !(isFirst && mustTake)) {
            if (isFirst) result = {};
            result.left.assign(waiting, notes_.end());
            break;
        }
        note.moveBy(0, result.height);
        std::ranges::move(note.boxes, std::back_inserter(result.boxes));
        result.height = std::max(note.height, std::min(heightWithSpace(note), room));
        if (note.next) {
            result.left.assign(waiting, notes_.end());
            result.left.front().from = *note.next;
            break;
        }
    }
    return result;
}

}  // namespace folioport::layout
