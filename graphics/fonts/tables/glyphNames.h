#pragma once

#include <span>
#include <string>
#include <string_view>

namespace folioport::graphics {

inline constexpr std::string_view undefinedGlyphName = ".notdef";

/// The character of a name of the Adobe Glyph List, or of the forms "uniXXXX" and "uXXXXX"; 0 for any other name.
char32_t GlyphNameToUnicode(std::string_view name);

/// The character of a name of the ZapfDingbats font, "a1" to "a206"; 0 for any other name. In other fonts these names
/// mean nothing.
char32_t dingbatNameToUnicode(std::string_view name);
/// ".notdef" for a character that is no dingbat.
std::string_view unicodeToDingbatName(char32_t character);

/// The text of a glyph by all rules of the glyph list: what follows a period doesn't count ("a.sc"), and ligatures join
/// names ("f_f_i") or numbers ("uni00660069"). A name of one printable character is that character. Empty for a name
/// that says nothing.
std::u32string glyphNameToText(std::string_view name, bool inZapfDingbats = false);

/// The name that fonts most likely give to the glyph of a character; ".notdef" when the list has none.
std::string_view UnicodeToGlyphName(char32_t character);

/// The 258 names that a TrueType font's "post" table refers to by number.
std::span<const std::string_view> macintoshGlyphNames();

}  // namespace folioport::graphics
