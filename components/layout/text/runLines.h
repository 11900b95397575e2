#pragma once

#include "components/layout/Box.h"

namespace folioport::layout {

/// A piece of a run on its base line.
struct RunPiece {
    Length x = 0, baseLine = 0, width = 0;
    Length size = 0;
    Color color = 0;
};

void addUnderline(const RunPiece& piece, const TextStyle& style, const graphics::FontMetrics& metrics, Boxes& boxes);
void addStrike(const RunPiece& piece, const TextStyle& style, const graphics::FontMetrics& metrics, Boxes& boxes);

/// The style's own colour; without one black, or white on a dark ground.
Color colorOf(const TextStyle& style, std::optional<Color> ground);

}  // namespace folioport::layout
