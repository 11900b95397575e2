#include "components/pdfreader/cmaps/textLines.h"

#include <algorithm>
#include <charconv>

namespace folioport::pdfreader {
namespace {

// What stands before the first of the ends; both leave the text.
std::string_view takeUpTo(std::string_view& text, std::string_view ends) {
    const std::string_view piece = text.substr(0, text.find_first_of(ends));
    text.remove_prefix(piece.size());
    text.remove_prefix(text.starts_with("\r\n") ? 2 : !text.empty());
    return piece;
}

}  // namespace

std::string_view takeLine(std::string_view& text) { return takeUpTo(text, "\r\n"); }

std::optional<std::string_view> takeWord(std::string_view& line, bool quotes) {
    constexpr std::string_view space = " \t\v\f";
    line.remove_prefix(std::min(line.find_first_not_of(space), line.size()));
    if (line.empty()) return std::nullopt;
    const std::string_view first = line.substr(0, 1);
    if (!quotes || (first != "\"" && first != "'")) return takeUpTo(line, space);
    line.remove_prefix(1);
    return takeUpTo(line, first);
}

std::optional<std::uint32_t> leadingHexadecimal(std::optional<std::string_view> word) {
    if (!word) return std::nullopt;
    if (word->starts_with("0x") || word->starts_with("0X")) word->remove_prefix(2);
    std::uint32_t number = 0;
    const bool isNumber = std::from_chars(word->data(), word->data() + word->size(), number, 16).ec == std::errc();
    return isNumber ? std::optional(number) : std::nullopt;
}

}  // namespace folioport::pdfreader
