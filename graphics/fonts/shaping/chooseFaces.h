#pragma once

#include <span>

#include "graphics/fonts/shaping/Piece.h"
#include "graphics/fonts/shaping/ShapingText.h"

namespace folioport::graphics {

/// The first installed face that has all the characters, as near to the font's kind and style as can be.
std::optional<ChosenFace> installedFaceWith(std::u32string_view characters, const Font& font, Ideographs ideographs);

/// Gives each cluster the font's own face, or else the first installed one that has all of it, and sets the text's
/// codes to what that face is to be asked for.
void chooseFaces(std::span<Piece> clusters, ShapingText& text, const Font& font, Ideographs ofLanguage);

}  // namespace folioport::graphics
