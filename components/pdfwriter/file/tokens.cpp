/*
 * Spells numbers, names and strings at the end of the caller's output. Reals are rounded into a
 * whole count of their last decimal and then spelled backwards in a local buffer.
 * appendPreciseReal() only picks the decimals and leaves the spelling to appendReal(), and
 * appendMatrix() uses both. Range checks come before the first byte is appended, so a number that
 * is refused leaves the output as it was.
 */
#include "components/pdfwriter/file/tokens.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "components/common/pdf/characters.h"
#include "platform/text/hexadecimal.h"

namespace folioport::pdfwriter {

namespace {

constexpr int significantDigits = 7;
// Holds the longest results: 20 characters for the lowest 64-bit integer, and 21 for a real with
// 18 decimals, one whole digit, point and sign.
constexpr std::size_t longestNumber = 24;

// One element more than mostDecimals, as that is itself a valid index. Powers up to 10^18 are
// exact in a double.
constexpr auto powersOfTen = [] {
    std::array<double, mostDecimals + 1> powers{1};
    for (std::size_t index = 1; index < powers.size(); ++index) powers[index] = powers[index - 1] * 10;
    return powers;
}();

// Takes an unsigned char, so that bytes from 0x80 on compare as above '~' and are escaped. '#'
// can't stand for itself, because it begins an escape: "A B#" becomes "/A#20B#23".
bool isRegularInName(unsigned char byte) {
    return byte > ' ' && byte <= '~' && byte != '#' && byte != '\\' &&
           pdf::delimiters.find(byte) == std::string_view::npos;
}

}  // namespace

void appendInteger(std::string& output, std::int64_t number) {
    char digits[longestNumber];
    output.append(digits, std::to_chars(digits, std::end(digits), number).ptr - digits);
}

void appendReal(std::string& output, double real, int decimals) {
    requireWritable(real);
    // The check above must come first, since converting NaN or too large a number to an integer is
    // undefined. Adding 0.5 rounds halves away from zero, as the sign is put back later.
    auto units = static_cast<std::uint64_t>(std::abs(real) * powersOfTen[decimals] + 0.5);
    // What rounds to nothing gets no sign: -0.000001 with five decimals is "0", not "-0".
    const bool negative = real < 0 && units != 0;
    // 1.5 gives 150000 units and ends as 15 with one decimal. The test of decimals keeps the zeros
    // of a whole number such as 100.
    for (; decimals > 0 && units % 10 == 0; --decimals) units /= 10;

    char digits[longestNumber];
    char* first = std::end(digits);
    // Runs on to the digit before the point even when units are used up: 5 units with two decimals
    // give "0.05".
    for (int count = 0; count <= decimals || units != 0; ++count, units /= 10) {
        if (count == decimals && count > 0) *--first = '.';
        *--first = static_cast<char>('0' + units % 10);
    }
    if (negative) *--first = '-';
    output.append(first, std::end(digits) - first);
}

void appendPreciseReal(std::string& output, double real) {
    int decimals = 0;
    // Stops at the first scale with seven digits before the point: 123.456 reaches 1234560 at four
    // decimals. Zero runs to the limit and is still written as "0". NaN ends the loop at once and
    // is refused by appendReal().
    while (decimals < mostDecimals && std::abs(real) * powersOfTen[decimals] < powersOfTen[significantDigits - 1]) {
        ++decimals;
    }
    appendReal(output, real, decimals);
}

void appendMatrix(std::string& output, const graphics::Matrix& matrix) {
    requireWritable(matrix);
    for (const double factor : {matrix.a, matrix.b, matrix.c, matrix.d}) {
        appendPreciseReal(output, factor);
        output += ' ';
    }
    appendReal(output, matrix.e);
    output += ' ';
    appendReal(output, matrix.f);
}

void appendName(std::string& output, std::string_view name) {
    output += '/';
    for (const char byte : name) {
        if (isRegularInName(byte)) {
            output += byte;
        } else {
            output += '#';
            appendHexByte(output, byte);
        }
    }
}

void appendLiteralString(std::string& output, std::string_view bytes) {
    output += '(';
    for (const char byte : bytes) appendLiteralByte(output, byte);
    output += ')';
}

void appendHexString(std::string& output, std::string_view bytes) {
    output += '<';
    appendHexadecimal(output, bytes);
    output += '>';
}

void appendHexByte(std::string& output, std::uint8_t byte) { output += hexadecimal(byte, 2, Letters::upperCase); }

}  // namespace folioport::pdfwriter
