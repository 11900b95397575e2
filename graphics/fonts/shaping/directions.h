#pragma once

#include <span>
#include <vector>

#include "graphics/fonts/shaping/Piece.h"
#include "graphics/fonts/shaping/ShapingText.h"

namespace folioport::graphics {

/// Gives each cluster its level, by the core of Unicode's rules: letters go the way of their script, numbers from left
/// to right, and what lies between two of one direction follows them. Who needs all the rules shapes each level apart.
void assignLevels(std::span<Piece> clusters, const ShapingText& text, Direction direction);

/// The numbers of the pieces from left to right.
std::vector<std::size_t> visualOrder(std::span<const Piece> pieces);

}  // namespace folioport::graphics
