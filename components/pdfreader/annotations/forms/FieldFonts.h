#pragma once

#include <optional>
#include <string>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

struct FieldGlyph {
    std::string code;
    double width = 0;  // at size 1
};

/// Tells how the fonts of a form write characters.
class FieldFonts {
public:
    virtual ~FieldFonts() = default;

    /// For a font dictionary; nothing when the font lacks the character.
    virtual std::optional<FieldGlyph> glyphOf(const PdfObject& font, char32_t character) = 0;
    /// For texts that are codes already, as the marks of check boxes; at size 1.
    virtual double widthOf(const PdfObject& font, std::uint8_t code) = 0;
};

}  // namespace folioport::pdfreader
