#pragma once

#include "components/layout/text/setLine.h"

namespace folioport::layout {

struct PlacedFloat {
    const Float* source = nullptr;
    Rect rect;  // without its distances

    bool operator==(const PlacedFloat&) const = default;
};

bool wrapsTextIn(const PlacedFloat& placed, const Rect& area);

/// The floats that text must keep clear of.
class Exclusions {
public:
    /// Ignores one that wraps no text or is here already, and answers false.
    bool add(const PlacedFloat& placed);
    const PlacedFloat* find(const Float& source) const;
    std::span<const PlacedFloat> all() const { return floats_; }
    Exclusions movedBy(Length dx, Length dy) const;
    /// As they were when there were so many.
    Exclusions first(std::size_t count) const;

    /// What a band leaves free between its left and right edge; nothing when no float touches it. Stretches that are
    /// too narrow for text aren't among them, so the list may be empty.
    std::optional<std::vector<Stretch>> freeStretches(const Rect& band) const;
    bool touches(const Rect& area) const;
    /// The next height below the band's top at which more may be free.
    Length nextChange(const Rect& band) const;

private:
    std::vector<PlacedFloat> floats_;
};

}  // namespace folioport::layout
