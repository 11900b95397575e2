#pragma once

#include <map>
#include <optional>
#include <string>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

struct FieldGlyph {
    std::string code;
    double width = 0;          // at size 1
    bool isOfStandIn = false;  // its code is one of FieldFonts::standInFont()
};

/// The characters up to U+FFFF that a text takes from a stand-in, at size 1.
using StandInWidths = std::map<char32_t, double>;

/// Tells how the fonts of a form write characters.
class FieldFonts {
public:
    virtual ~FieldFonts() = default;

    /// For a font dictionary; nothing when the font lacks the character.
    virtual std::optional<FieldGlyph> glyphOf(const PdfObject& font, char32_t character) = 0;
    /// For a character that the font lacks; nothing when no installed face has it either.
    virtual std::optional<FieldGlyph> standInFor(const PdfObject& font, char32_t character) = 0;
    /// A font of the same family that isn't embedded, so that installed faces draw these characters.
    virtual PdfObject standInFont(const PdfObject& font, const StandInWidths& widths) = 0;
    /// For texts that are codes already, as the marks of check boxes; at size 1.
    virtual double widthOf(const PdfObject& font, std::uint8_t code) = 0;
};

}  // namespace folioport::pdfreader
