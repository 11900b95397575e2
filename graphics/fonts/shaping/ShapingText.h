#pragma once

#include <string>
#include <string_view>

#include "graphics/fonts/findFont.h"

namespace folioport::graphics {

/// A text twice, character by character: what it means, and what the face is asked for. They differ for control
/// characters, and in faces that go by bytes.
struct ShapingText {
    ShapingText(const Font& font, std::string_view text);

    /// What a face that goes by Unicode is asked for.
    char32_t plainCode(std::size_t place) const;

    std::u32string meaning;
    std::u32string codes;
};

/// Joiners, variation selectors, marks of direction and their like: no face needs a glyph for them.
bool isInvisible(char32_t character);

}  // namespace folioport::graphics
