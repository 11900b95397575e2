#include "components/layout/pages/Columns.h"

#include <algorithm>

namespace folioport::layout {
namespace {

/// An empty paragraph that only carries the break of its section is nothing. A page break that ends the document makes
/// one more page.
bool isSomethingLeft(const Document& document, const Section& section, const BreakToken& next) {
    const bool isThere = section.blocks.has(next.block);
    const auto* paragraph = isThere ? std::get_if<Paragraph>(&section.blocks[next.block]) : nullptr;
    if (isThere && !(paragraph && isEmpty(*paragraph))) return true;  // without a look behind a long table
    if (section.blocks.has(next.block + 1)) return true;
    return &section == &document.sections.back() && (isThere || next.cause == BreakToken::Cause::pageBreak);
}

}  // namespace

Length Band::bottom() const {
    Length lowest = 0;
    for (const Column& column : columns) lowest = std::max(lowest, column.text.height);
    return lowest;
}

Columns::Columns(const Document& document, const Section& section, Space page, std::vector<Rect> rooms,
                 const LayoutContext& context)
    : document_(document), section_(section), page_(std::move(page)), rooms_(std::move(rooms)), context_(context) {}

Band Columns::fill(const BreakToken& from, WaitingNotes notes) const {
    Band band{.next = from, .notesLeft = notes, .allNotes = notes};
    while (goesOn(band) || (band.columns.size() < rooms_.size() && !band.notesLeft.empty())) {
        const Rect& room = rooms_[band.columns.size()];
        Space space = spaceOf(band, room.height);
        FootnoteArea area(document_, space, band.notesLeft, context_);
        Flowed text{.next = band.next};
        if (goesOn(band)) {
            space.height = area.roomForText();
            text = flowBlocks(section_.blocks, *band.next, space, context_);
            space.height = area.roomForText(text.boxes);
            if (space.height < std::min(text.height, area.roomForText())) {
                text = flowBlocks(section_.blocks, *band.next, space, context_);
            }
            const bool notesWait = page_.atTop && !band.notesLeft.empty();
            if (notesWait && area.set(room.height - text.height, false).boxes.empty()) text = {.next = band.next};
        }

        const Length textEnd = std::max(text.height - text.overhang, area.addNotesOf(text.boxes));
        band.allNotes.insert(band.allNotes.end(), area.notes().begin() + band.notesLeft.size(), area.notes().end());
        FootnoteArea::Set set = area.set(room.height - textEnd, page_.atTop && text.boxes.empty());
        const Length lowest = std::max(room.height - set.height, textEnd);
        const Length notesTop = section_.footnotesBeneathText ? std::min(text.height, lowest) : lowest;
        moveBoxes(set.boxes, room.x, room.y + notesTop);
        std::ranges::move(set.boxes, std::back_inserter(band.notes));
        band.notesLeft = std::move(set.left);
        addColumn(band, std::move(text));
    }
    return band;
}

Band Columns::balance(const BreakToken& from, Band filled) const {
    constexpr Length precision = onePoint / 20;
    if (rooms_.size() == 1) return filled;
    for (Length tooLow = 0, enough = filled.bottom() - rooms_.front().y; enough - tooLow > precision;) {
        const Length height = (tooLow + enough) / 2;
        Band trial{.next = from, .allNotes = filled.allNotes};
        while (goesOn(trial)) {
            Space space = spaceOf(trial, height);
            space.atTop = false;
            addColumn(trial, flowBlocks(section_.blocks, *trial.next, space, context_));
        }
        (trial.next ? tooLow : enough) = height;
        if (!trial.next) filled = std::move(trial);
    }
    return filled;
}

bool Columns::goesOn(const Band& band) const {
    return band.next && !band.endsPage && band.columns.size() < rooms_.size();
}

/// The space of the band's next column.
Space Columns::spaceOf(const Band& band, Length height) const {
    Space page = page_;
    if (!band.columns.empty()) page.spaceAbove = 0;
    for (const Band::Column& column : band.columns) {
        for (const PlacedFloat& placed : column.text.floats) page.floats.add(placed);
    }
    Rect room = rooms_[band.columns.size()];
    room.height = height;
    return page.within(room);
}

void Columns::addColumn(Band& band, Flowed text) const {
    using Cause = BreakToken::Cause;
    const Rect& room = rooms_[band.columns.size()];
    if (goesOn(band)) {
        band.next = text.next;
        band.endsPage =
            band.next && (band.next->cause == Cause::pageBreak || band.next->cause == Cause::pageBreakBefore);
        if (band.next && !isSomethingLeft(document_, section_, *band.next)) band.next.reset();
    }
    text.moveBy(room.x, room.y);
    band.columns.push_back({room, std::move(text)});
}

}  // namespace folioport::layout
