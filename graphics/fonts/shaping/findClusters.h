#pragma once

#include <vector>

#include "graphics/fonts/shaping/Piece.h"
#include "graphics/fonts/shaping/ShapingText.h"

namespace folioport::graphics {

inline constexpr std::size_t longestCluster = 64;

/// Each character with the marks and joiners that follow it. Blanks, digits and punctuation take the script before
/// them.
std::vector<Piece> findClusters(const ShapingText& text);

}  // namespace folioport::graphics
