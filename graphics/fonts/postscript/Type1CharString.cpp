/*
 * Builds the program of a Type 1 glyph as bytes, operands before their operator, and enciphers it.
 * Moves and lines along an axis take the operators with one operand. Drawing marks the path as
 * open, and the next move or the end closes it. width() has to come first, and end() or
 * endAsAccented() last.
 */
#include "graphics/fonts/postscript/Type1CharString.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "graphics/fonts/files/cff/CffReader.h"
#include "platform/files/bigEndian.h"

namespace folioport::graphics {
namespace type1 {

enum Operator {
    vmoveto = 4,
    rlineto = 5,
    hlineto = 6,
    vlineto = 7,
    rrcurveto = 8,
    closepath = 9,
    hsbw = 13,
    endchar = 14,
    rmoveto = 21,
    hmoveto = 22,
    seac = cffEscaped(6),
    div = cffEscaped(12)
};

}  // namespace type1

std::string encipherType1(std::string_view plain, std::uint16_t key) {
    std::string cipher;
    for (const std::uint8_t byte : plain) {
        const std::uint8_t hidden = byte ^ key >> 8;
        cipher += hidden;
        // The key of the next byte depends on the cipher byte, not the plain one, and wraps at 16
        // bits. The factor is unsigned because the product can exceed an int.
        key = (hidden + key) * 52845u + 22719;
    }
    return cipher;
}

void Type1CharString::width(double width) { write({0, width}, type1::hsbw); }

void Type1CharString::stem(Stem kind, double position, double thickness) {
    // Turns a negative thickness round: position 500 with -20 becomes 480 with 20.
    write({std::min(position, position + thickness), std::abs(thickness)}, kind);
}

void Type1CharString::move(double x, double y) {
    closePath();
    y == 0 ? write({x}, type1::hmoveto) : x == 0 ? write({y}, type1::vmoveto) : write({x, y}, type1::rmoveto);
}

void Type1CharString::line(double x, double y) {
    isPathOpen_ = true;
    y == 0 ? write({x}, type1::hlineto) : x == 0 ? write({y}, type1::vlineto) : write({x, y}, type1::rlineto);
}

void Type1CharString::curve(double x1, double y1, double x2, double y2, double x3, double y3) {
    isPathOpen_ = true;
    write({x1, y1, x2, y2, x3, y3}, type1::rrcurveto);
}

void Type1CharString::end() {
    closePath();
    write({}, type1::endchar);
}

void Type1CharString::endAsAccented(double accentX, double accentY, double baseCode, double accentCode) {
    closePath();
    write({0, accentX, accentY, baseCode, accentCode}, type1::seac);
}

void Type1CharString::closePath() {
    // Resets the flag as it reads it, so that moves in a row write no second closepath.
    if (std::exchange(isPathOpen_, false)) write({}, type1::closepath);
}

void Type1CharString::write(std::initializer_list<double> operands, int operation) {
    for (const double number : operands) writeNumber(number);
    appendBigEndian(bytes_, operation, operation > UINT8_MAX ? 2 : 1);
}

/// There are only integers, so a fraction is a quotient.
void Type1CharString::writeNumber(double number) {
    constexpr int divisor = 256;
    number = std::clamp<double>(number, INT16_MIN, INT16_MAX);
    if (number == std::trunc(number)) return writeInteger(number);
    // Counts in 256ths and drops what is finer: 0.5 becomes "128 256 div". The clamp above keeps
    // the product within 32 bits.
    writeInteger(number * divisor);
    write({divisor}, type1::div);
}

void Type1CharString::writeInteger(std::int32_t number) {
    // One byte holds -107 to 107 as 32 to 246.
    if (std::abs(number) <= 107) {
        appendBigEndian(bytes_, number + 139, 1);
    } else if (std::abs(number) <= 1131) {
        // The first byte gives the sign and the high part: 108 becomes 247 0, 1131 becomes 250
        // 255, and -108 becomes 251 0.
        appendBigEndian(bytes_, (number > 0 ? 247 : 251) * 256 + std::abs(number) - 108, 2);
    } else {
        appendBigEndian(bytes_, 255, 1);
        appendBigEndian(bytes_, number);
    }
}

}  // namespace folioport::graphics
