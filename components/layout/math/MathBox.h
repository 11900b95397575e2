#pragma once

#include "components/layout/Box.h"

namespace folioport::layout {

/// A part of an equation that is set. Its boxes count from the left end of its base line.
struct MathBox {
    /// Decides the space towards its neighbours.
    enum class Role : std::uint8_t { ordinary, largeOperator, binary, relation, opening, closing, punctuation };

    Boxes boxes;
    Length width = 0, ascent = 0, descent = 0;
    Role role = Role::ordinary;
    bool isOneSign = false;
    bool aligns = false;  // an "&", which shows nothing
    Length italicCorrection = 0;
    std::optional<Length> accentPlace;

    Length height() const { return ascent + descent; }

    /// Takes in another whose base line begins at `x`, so far above this one's.
    void place(MathBox other, Length x, Length raise = 0);
    void placeCentred(MathBox other, Length wholeWidth, Length raise) {
        const Length x = (wholeWidth - other.width) / 2;
        place(std::move(other), x, raise);
    }
    void append(MathBox other, Length raise = 0) { place(std::move(other), width, raise); }
    /// `top` is above the base line.
    void addRule(Length x, Length top, Length ruleWidth, Length ruleHeight, Color color);
};

}  // namespace folioport::layout
