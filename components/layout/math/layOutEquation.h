#pragma once

#include "components/layout/Box.h"

namespace folioport::layout {

/// An equation as boxes. A line may break between two pieces, which is at an operator.
struct SetEquation {
    struct Piece {
        Box box;  // a group at (0, 0)
        Length ascent = 0;
    };

    std::vector<Piece> pieces;
    /// It stands on lines of its own, aligned so.
    std::optional<ParagraphStyle::Alignment> display;
};

SetEquation layOutEquation(const Equation& equation, const TextStyle& style);

}  // namespace folioport::layout
