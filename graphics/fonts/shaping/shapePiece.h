#pragma once

#include "graphics/fonts/shaping/Piece.h"
#include "graphics/fonts/shaping/ShapingText.h"

namespace folioport::graphics {

/// The run of a piece, beginning at 0; `em` is the size in millimetres.
ShapedRun shapePiece(const Piece& piece, const ShapingText& text, double em, const ShapingOptions& options);

/// The same in one pass over a Latin text of which the font's face has every character; nothing for any other text.
std::optional<ShapedRun> shapePlainText(const Font& font, std::string_view text, double em);

}  // namespace folioport::graphics
