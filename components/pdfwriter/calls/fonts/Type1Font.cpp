/*
 * Finds codes, widths and names for a font known by its metrics. Codes that the encoding leaves
 * alone go by the font's own code table, others by their character.
 */
#include "components/pdfwriter/calls/fonts/Type1Font.h"

namespace folioport::pdfwriter {

/// In the font's own encoding a character below 256 is its code, and "α" finds that of Symbol's alpha.
std::string Type1Font::findCode(char32_t character) const {
    if (std::string code = SimpleFont::findCode(character); !code.empty()) return code;
    const Type1FontDef::Glyph* glyph = type1_.glyphOfCharacter(character);
    // The range check comes first because a glyph without a code has -1, which would turn into 255
    // as a byte.
    const bool isEncoded = glyph && glyph->code >= 0 && glyph->code <= UINT8_MAX && isOwnCode(glyph->code);
    return isEncoded ? std::string(1, glyph->code) : std::string();
}

int Type1Font::ownWidth(std::uint8_t code) const {
    // Looking up own codes directly also reaches glyphs whose character is unknown; a null glyph
    // gets the missing width.
    return type1_.widthOf(isOwnCode(code) ? type1_.glyphOfOwnCode(code) : type1_.glyphOfCharacter(characterOf(code)));
}

std::string Type1Font::glyphName(char32_t character) const {
    const Type1FontDef::Glyph* glyph = type1_.glyphOfCharacter(character);
    return glyph && !glyph->name.empty() ? glyph->name : SimpleFont::glyphName(character);
}

void Type1Font::addDescriptor(CPdfDict& font, FileWriter& file, SharedDescriptors& descriptors) const {
    // Viewers know the standard fonts, so these go without a descriptor.
    if (!type1_.isStandard()) SimpleFont::addDescriptor(font, file, descriptors);
}

CPdfDict Type1Font::makeDescriptor(FileWriter& file) const {
    CPdfDict descriptor = SimpleFont::makeDescriptor(file);
    if (!type1_.characterSet().empty()) descriptor.Add("CharSet", String{type1_.characterSet()});
    if (type1_.program()) type1_.program()->write(file, descriptor, parts().compression);
    return descriptor;
}

}  // namespace folioport::pdfwriter
