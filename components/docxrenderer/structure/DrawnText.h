#pragma once

#include "components/docxrenderer/structure/Row.h"
#include "components/docxrenderer/structure/direction.h"

namespace folioport::docxrenderer {

/// Words between two tabs that were drawn one after the other.
struct Stretch : DrawnPart {
    const Segment* segment = nullptr;
    Extent free;  // up to the words before and behind it

    Extent read(Extent extent) const { return asRead(extent, line->rightToLeft); }
    double firstWord() const;   // its width
    bool beginsInside() const;  // a sentence
};

/// In the order of drawing. Nothing where there are too many.
std::vector<Stretch> stretchesOf(const std::vector<DrawnPart>& parts);

/// Lines that were drawn one after the other, each close below the last, with nothing else between their sides.
struct DrawnText : Extent {
    std::span<const Stretch> lines;
    Extent free;  // between its neighbours

    explicit DrawnText(const Stretch& first) : Extent(first), lines(&first, 1), free(first.free) {}

    /// Takes the stretch that was drawn next if it goes on below.
    bool add(const Stretch& next);

    graphics::Box box() const;
    /// Whether others stand beside it, so that it is torn when the page is read line by line.
    bool isTorn() const;
    /// Whether most lines go on in the next one.
    bool runsOn() const;
    /// Whether its longest line tells how wide it may be, as that of a short address doesn't.
    bool showsWidth() const;

private:
    bool areApart(const Stretch& above, const Stretch& next) const;
    bool goesOn(const Stretch& above, const Stretch& next) const;
};

/// They point into the stretches.
std::vector<DrawnText> textsOf(const std::vector<Stretch>& stretches);

/// Texts that were drawn in one go.
struct DrawnGroup {
    std::span<const DrawnText> texts;
    graphics::Box box;
};

/// The smallest groups that were each drawn in one go and lie clear of each other: in height as the rows of a table, in
/// width as the cells of a row. They may reach into each other by `overlapEm`.
std::vector<DrawnGroup> divide(std::span<const DrawnText> texts, double graphics::Box::*side, double overlapEm);

}  // namespace folioport::docxrenderer
