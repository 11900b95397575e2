#pragma once

#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>

#include "components/pdfwriter/file/CPdfError.h"
#include "graphics/drawing/geometry.h"

// How numbers, names and strings are spelled, in objects and in content streams. No blank is written around them.

namespace folioport::pdfwriter {

inline constexpr int usualDecimals = 5;
inline constexpr int mostDecimals = 18;

/// Viewers read the whole part of a real into 32 bits. False also for what is no number.
inline bool isWritable(double real) { return std::abs(real) < INT32_MAX; }
inline void requireWritable(double real) { require(isWritable(real), CPdfError::realOutOfRange); }
inline void requireWritable(const graphics::Matrix& matrix) {
    const auto& [a, b, c, d, e, f] = matrix;
    for (const double number : {a, b, c, d, e, f}) requireWritable(number);
}

void appendInteger(std::string& output, std::int64_t number);

/// Rounded, without an exponent or zeros at the end. Throws realOutOfRange unless isWritable(). Whole part and
/// decimals have at most 18 digits together.
void appendReal(std::string& output, double real, int decimals = usualDecimals);

/// As appendReal(), to seven significant digits.
void appendPreciseReal(std::string& output, double real);

/// Its six numbers with blanks between them. The factors are precise, as what is drawn may have tiny units. Throws
/// before it writes anything.
void appendMatrix(std::string& output, const graphics::Matrix& matrix);

/// With its "/".
void appendName(std::string& output, std::string_view name);

/// In parentheses; only those bytes are escaped that must be.
void appendLiteralString(std::string& output, std::string_view bytes);

/// One byte of such a string.
inline void appendLiteralByte(std::string& output, char byte) {
    // Readers turn a bare carriage return into a line feed, and some take several line feeds for one.
    if (byte == '(' || byte == ')' || byte == '\\' || byte == '\r' || byte == '\n') output += '\\';
    output += byte == '\r' ? 'r' : byte == '\n' ? 'n' : byte;
}

/// In angle brackets.
void appendHexString(std::string& output, std::string_view bytes);

/// Two capital digits.
void appendHexByte(std::string& output, std::uint8_t byte);

}  // namespace folioport::pdfwriter
