#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace folioport::pdfreader {

/// Takes the first line off a text, with its end: LF, CR or both.
std::string_view takeLine(std::string_view& text);
/// Takes the first word off a line; nothing when only white space is left. With `quotes`, a word that begins with a
/// single or double quote reaches to the next of its kind, and has neither.
std::optional<std::string_view> takeWord(std::string_view& line, bool quotes = false);
/// The hexadecimal number that a word begins with, with or without "0x".
std::optional<std::uint32_t> leadingHexadecimal(std::optional<std::string_view> word);

}  // namespace folioport::pdfreader
