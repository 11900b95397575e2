#pragma once

#include "components/layout/pages/FootnoteArea.h"

namespace folioport::layout {

/// The part of a page that one section fills. All counts from the paper's top left corner.
struct Band {
    struct Column {
        Rect room;
        Flowed text;
    };

    std::vector<Column> columns;     // those that have taken something
    std::optional<BreakToken> next;  // none when the section has ended
    bool endsPage = false;           // with a page break
    Boxes notes;
    WaitingNotes notesLeft;
    WaitingNotes allNotes;  // for a band that leaves its notes to the one below it

    Length bottom() const;
};

/// Fills the columns of a section in turn.
class Columns {
public:
    /// `page` is the whole paper as a space, with the floats that lie on it; the rooms are the columns there.
    Columns(const Document& document, const Section& section, Space page, std::vector<Rect> rooms,
            const LayoutContext& context);

    Band fill(const BreakToken& from, WaitingNotes notes) const;
    /// The same text in the least height that holds it, without its notes.
    Band balance(const BreakToken& from, Band filled) const;

private:
    Space spaceOf(const Band& band, Length height) const;
    void addColumn(Band& band, Flowed text) const;
    bool goesOn(const Band& band) const;

    const Document& document_;
    const Section& section_;
    Space page_;
    std::vector<Rect> rooms_;
    const LayoutContext& context_;
};

}  // namespace folioport::layout
