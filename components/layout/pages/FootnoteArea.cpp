#include "components/layout/pages/FootnoteArea.h"

#include <algorithm>

namespace folioport::layout {
namespace {

Length heightWithSpace(const Flowed& flowed) { return flowed.height + flowed.spaceAfter; }

/// The mark of a note, in the line at `top`. `bottom` is that of the line, or of the space after the paragraph that
/// ends with it.
struct Mark {
    const Footnote* note = nullptr;
    Length top = 0, bottom = 0;
};

std::vector<Mark> marksIn(const Boxes& text) {
    std::vector<Mark> marks;
    for (const Box& box : text) {
        const auto* line = std::get_if<Group>(&box.content);
        const Length below = line ? line->spaceAfter : 0;
        forEachBox<const Footnote*>({&box, 1}, [&](const Footnote* note, const Rect& rect) {
            marks.push_back({note, rect.y, rect.bottom() + below});
        });
    }
    return marks;
}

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

Flowed FootnoteArea::flow(const Blocks& blocks, const BreakToken& from, Length height, bool mustTake) const {
    Space room = space_.within({0, 0, space_.width, std::max<Length>(height, 0)});
    room.atTop = mustTake;
    return flowBlocks(blocks, from, room, context_);
}

Flowed FootnoteArea::separator() const {
    const bool continued = !notes_.empty() && !notes_.front().from.isAtBeginning();
    return flow(continued ? document_.continuationSeparator : document_.footnoteSeparator, {}, space_.height);
}

Length FootnoteArea::roomForText() const { return space_.height - earlierHeight_; }

Length FootnoteArea::roomForText(const Boxes& text) const {
    std::vector<Mark> marks = marksIn(text);
    std::ranges::stable_sort(marks, {}, &Mark::top);

    Length room = roomForText();
    if (marks.empty()) return room;
    Length free = notes_.empty() ? room - heightWithSpace(separator()) : room;
    const Length notice = flow(document_.continuationNotice, {}, space_.height).height;
    for (const auto& [note, top, bottom] : marks) {
        const Flowed whole = flow(note->blocks, {}, space_.height);
        const bool fitsWhole = !whole.next && bottom + whole.height <= free;
        if (!fitsWhole && flow(note->blocks, {}, free - bottom - notice, false).boxes.empty())
            return std::min(room, top);
        free -= whole.next ? space_.height : heightWithSpace(whole);
        room = std::max(bottom, free);
    }
    return room;
}

Length FootnoteArea::addNotesOf(const Boxes& text) {
    Length end = 0;
    for (const Mark& mark : marksIn(text)) {
        notes_.push_back({mark.note});
        end = std::max(end, mark.bottom);
    }
    return end;
}

FootnoteArea::Set FootnoteArea::set(Length room, bool mustTake) const {
    Set all = setNotes(room, mustTake);
    if (all.left.empty() || document_.continuationNotice.empty()) return all;
    Flowed notice = flow(document_.continuationNotice, {}, space_.height);
    Set part = setNotes(room - notice.height, false);
    if (part.boxes.empty()) return all;
    notice.moveBy(0, part.height);
    std::ranges::move(notice.boxes, std::back_inserter(part.boxes));
    part.height = notice.height;
    return part;
}

FootnoteArea::Set FootnoteArea::setNotes(Length room, bool mustTake) const {
    if (notes_.empty()) return {};
    Flowed line = separator();
    Set result{std::move(line.boxes), heightWithSpace(line)};
    for (auto waiting = notes_.begin(); waiting != notes_.end(); ++waiting) {
        const bool isFirst = waiting == notes_.begin();
        const Length free = room - result.height;
        Flowed note = flow(waiting->note->blocks, waiting->from, free, isFirst);
        const bool nothingFits = note.boxes.empty() && note.next;
        if (nothingFits || (note.height > free && !(isFirst && mustTake))) {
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
