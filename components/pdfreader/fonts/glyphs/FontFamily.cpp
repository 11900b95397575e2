#include "components/pdfreader/fonts/glyphs/FontFamily.h"

#include <algorithm>

#include "components/pdfreader/fonts/GrFont.h"
#include "components/pdfreader/settings/cleanFontName.h"
#include "graphics/fonts/findFont.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {
namespace {

// Foundries have more words for a style than a family's name is freed of: "MinionPro-SemiboldIt".
bool styleHasAny(std::string_view fontName, std::initializer_list<std::string_view> words) {
    const std::string_view style = fontName.substr(std::min(fontName.find_first_of("-,"), fontName.size()));
    return std::ranges::any_of(words, [&](std::string_view word) { return style.find(word) != style.npos; });
}

}  // namespace

FontFamily::FontFamily(const GrFont& font) {
    constexpr double lightestBold = 600;
    const FamilyAndStyle parts =
        cleanFontName(font.writtenName().empty() ? font.descriptor().fontName : font.writtenName());
    name = validUtf8(parts.family);
    bold = parts.bold || styleHasAny(name, {"Bold", "bold", "Demi", "Black", "Heavy"}) || font.isBold() ||
           font.descriptor().weight >= lightestBold;
    italic = parts.italic || styleHasAny(name, {"It", "Obl"}) || font.isItalic();
}

std::string FontFamily::spelling() const {
    const graphics::Font font = graphics::findFont(name, bold, italic);
    return font.known ? font.family : name;
}

}  // namespace folioport::pdfreader
