#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/shapeText.h"

namespace folioport::graphics {

/// A face, and what it lacks of the style.
struct ChosenFace {
    const std::shared_ptr<const FontFile>* file = nullptr;
    bool embolden = false;
    bool slant = false;

    const Face& face() const { return Face::of(**file); }
};

/// Characters of a ShapingText that go together: at first a cluster, in the end all that becomes one run.
struct Piece {
    enum class Flow : std::uint8_t { neutral, number, leftToRight, rightToLeft };

    std::size_t start;
    std::size_t end;
    std::uint32_t script;  // its tag in ISO 15924
    Flow flow;
    bool needsShaper;        // its glyphs depend on each other
    std::uint8_t level = 0;  // of embedding: odd ones go from right to left
    ChosenFace chosen;

    Direction direction() const { return level % 2 ? Direction::rightToLeft : Direction::leftToRight; }
};

}  // namespace folioport::graphics
