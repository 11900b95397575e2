/*
 * Turns each four bytes of the source into digits to the base 85 and breaks the lines. lineLength_
 * lives on between pieces, since a line's end can fall inside a group.
 */
#include "components/pdfreader/filters/postscript/ASCII85Encoder.h"

#include "platform/files/bigEndian.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t base85Bytes = 4;

std::string base85Digits(std::string_view group) {
    std::uint32_t value = bigEndianAt(group, 0);
    if (group.empty()) return "";
    // Only a whole group may be shortened so; zeros in a shorter last group are written as "!"
    // digits.
    if (group.size() == base85Bytes && value == 0) return "z";
    std::string digits(base85Bytes + 1, '!');
    // Fills from the last digit back; 32 bits never need more than five. "Man " is 1298230816 and
    // becomes "9jqo^".
    for (auto digit = digits.rbegin(); value > 0; ++digit, value /= 85) *digit += value % 85;
    return digits.substr(0, group.size() + 1);
}

}  // namespace

bool ASCII85Encoder::appendPiece(std::string& block) {
    constexpr int longestLine = 65;
    const std::string group = source().readAll(base85Bytes);
    for (const char digit : base85Digits(group)) {
        block += digit;
        lineLength_ = (lineLength_ + 1) % longestLine;
        if (lineLength_ == 0) block += '\n';
    }
    // A source of a multiple of four bytes ends with an empty group, which writes just this mark.
    if (group.size() < base85Bytes) block += "~>";
    return group.size() == base85Bytes;
}

}  // namespace folioport::pdfreader
