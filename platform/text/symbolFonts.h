#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace folioport {

/// The fonts whose signs documents address by bytes, or by U+F000 plus the byte. OpenSymbol stands in for the others in
/// what some word processors print, and keeps their characters.
enum class SymbolFont { symbol, wingdings, wingdings2, wingdings3, webdings, openSymbol };

inline constexpr char32_t symbolArea = 0xF000;

/// Never OpenSymbol, whose characters mean themselves in a document.
std::optional<SymbolFont> symbolFontNamed(std::string_view family);

/// The byte that a character addresses in such a font; none for control characters and all beyond.
std::optional<std::uint8_t> symbolByte(char32_t character);

/// What a character in such a font means: all of Symbol, and the bullets, boxes, ticks and arrows of the others.
/// Another sign is U+F000 plus its byte; a character that addresses no byte means itself.
char32_t symbolToUnicode(SymbolFont font, char32_t character);

/// The byte of the sign that means the character.
std::optional<std::uint8_t> unicodeToSymbol(SymbolFont font, char32_t character);

}  // namespace folioport
