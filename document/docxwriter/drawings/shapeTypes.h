#pragma once

#include <cstdint>
#include <string>

namespace folioport::document {

/// A number that word processors know; a rectangle for any other.
std::int64_t knownShapeType(std::int64_t type);

/// The v:shapetype that shapes of a type refer to. Its outline is exact for the types that documents mostly have; other
/// connectors are lines, all the rest rectangles. The number still tells a word processor the true outline.
std::string shapeType(std::int64_t type);

}  // namespace folioport::document
