/*
 * Splits a font's written name, or its descriptor's when that is empty, into a family and a style,
 * and later spells the family as the found font does.
 */
#include "components/pdfreader/fonts/FontFamily.h"

#include "components/pdfreader/fonts/GrFont.h"
#include "components/pdfreader/settings/cleanFontName.h"
#include "graphics/fonts/findFont.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {

FontFamily::FontFamily(const GrFont& font) {
    constexpr double lightestBold = 600;
    const FamilyAndStyle parts =
        cleanFontName(font.writtenName().empty() ? font.descriptor().fontName : font.writtenName());
    name = validUtf8(parts.family);
    // One sign is enough: a weight of 600 makes a font bold even if its name says nothing.
    bold = parts.bold || font.isBold() || font.descriptor().weight >= lightestBold;
    italic = parts.italic || font.isItalic();
}

std::string FontFamily::spelling() const {
    const graphics::Font font = graphics::findFont(name, bold, italic);
    return font.known ? font.family : name;
}

}  // namespace folioport::pdfreader
