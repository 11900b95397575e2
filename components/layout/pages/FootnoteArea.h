#pragma once

#include "components/layout/flow/flowBlocks.h"

namespace folioport::layout {

/// A note, or the rest of one, that waits for its place.
struct WaitingNote {
    const Footnote* note = nullptr;
    BreakToken from;
};
using WaitingNotes = std::vector<WaitingNote>;

/// The notes under one column.
class FootnoteArea {
public:
    /// The space is the whole column; the notes are left from earlier ones.
    FootnoteArea(const Document& document, const Space& column, WaitingNotes earlier, const LayoutContext& context);

    /// What the earlier notes leave for text.
    Length roomForText() const;
    /// The same once the notes of that text count too: a line fits only with the beginning of its last note and with
    /// all notes before.
    Length roomForText(const Boxes& text) const;

    /// Answers how far down the lines with their marks reach, with the space after a paragraph that ends with one.
    Length addNotesOf(const Boxes& text);
    const WaitingNotes& notes() const { return notes_; }

    struct Set {
        Boxes boxes;
        Length height = 0;
        WaitingNotes left;
    };
    /// As much as fits, at (0, 0). `mustTake` when the column has nothing else.
    Set set(Length room, bool mustTake) const;

private:
    Flowed flow(const Blocks& blocks, const BreakToken& from, Length height, bool mustTake = true) const;
    Flowed separator() const;
    Set setNotes(Length room, bool mustTake) const;

    const Document& document_;
    Space space_;
    WaitingNotes notes_;
    const LayoutContext& context_;
    Length earlierHeight_ = 0;  // with the separator
};

}  // namespace folioport::layout
