/*
 * Builds EMF and WMF files in memory from lists of numbers. The record helpers return whole
 * records as bytes, which are joined with + and given to file, which adds the header and the
 * closing record. In emf, brush, pen and font create their objects under the fixed numbers 1, 2
 * and 3 and select them at once. In wmf a record can't name its number, so select has to be given
 * the one that follows from the order of creation.
 */
#pragma once

#include <bit>
#include <cstdint>
#include <string>
#include <vector>

#include "platform/files/littleEndian.h"
#include "platform/text/utf8.h"

// Metafiles of 80 by 40 millimetres whose logical unit is at first one millimetre.

namespace folioport::graphics {

using Numbers = std::vector<std::int64_t>;

// The numbers have 64 bits, so negative coordinates and unsigned values up to 0xFFFFFFFF fit in
// the same list.
inline std::string bytesOf(const Numbers& numbers, int size) {
    std::string bytes;
    for (const std::int64_t number : numbers) appendNumber(bytes, number, size);
    return bytes;
}

inline std::string words(const Numbers& numbers) { return bytesOf(numbers, 2); }
inline std::string longs(const Numbers& numbers) { return bytesOf(numbers, 4); }
// Gives the bits of a float, so that it can stand among the integers of longs: real(1) is
// 0x3F800000.
inline std::int64_t real(float value) { return std::bit_cast<std::uint32_t>(value); }

inline std::string utf16(std::string_view text) {
    const std::u16string units = toUtf16(text);
    return words({units.begin(), units.end()});
}

/// The header and colours of a bitmap; with a negative height its rows begin at the top.
inline std::string bitmapInfo(int width, int height, int depth, const Numbers& colors = {}) {
    // The parts before the colours take 12, 4 and 24 bytes, the 40 that the first field announces.
    return longs({40, width, height}) + words({1, depth}) + longs({0, 0, 0, 0, std::ssize(colors), 0}) + longs(colors);
}

namespace emf {

inline std::string record(int type, const Numbers& fields = {}, std::string rest = {}) {
    // Padding comes first because the size counts it: a rest of 5 bytes becomes 8.
    rest.resize((rest.size() + 3) / 4 * 4);
    return longs({type, 8 + 4 * std::ssize(fields) + std::ssize(rest)}) + longs(fields) + rest;
}

/// A record that begins with bounds.
inline std::string drawing(int type, Numbers fields, const std::string& rest = {}) {
    // The right and bottom sides lie before the left and top ones, so these bounds are empty.
    fields.insert(fields.begin(), {0, 0, -1, -1});
    return record(type, fields, rest);
}

inline std::string file(const std::string& records) {
    // The frame counts hundredths of a millimetre, and the device has 500 by 400 pixels on as many
    // millimetres. The 4 counts the objects with the reserved number 0, which leaves 1 to 3.
    return record(1, {0, 0, 79, 39, 0, 0, 8000, 4000, 0x464D4520, 0x10000, 0, 0, 4, 0, 0, 0, 500, 400, 500, 400}) +
           records + record(14, {0, 16, 20});
}

inline std::string select(std::int64_t number) { return record(37, {number}); }
inline std::string brush(int color) { return record(39, {1, 0, color, 0}) + select(1); }
inline std::string pen(int width, int style = 0) { return record(38, {2, style, width, 0, 0}) + select(2); }
inline std::string rectangle(const Numbers& sides) { return record(43, sides); }

inline std::string font(int height, int angle = 0, std::string_view name = "Arial") {
    std::string face = utf16(name);
    // The name fills a fixed field of 32 units; zeros follow a shorter one.
    face.resize(64);
    return record(82, {3, height, 0, angle, angle, 400, 0, 0}, face) + select(3);
}

inline std::string text(int x, int y, std::string_view characters, const Numbers& advances = {}, int options = 0,
                        const Numbers& box = {0, 0, -1, -1}) {
    const std::string units = utf16(characters);
    // Offsets count from the start of the record: 8 bytes of type and size, 16 of bounds, 32 of
    // fields, 16 of box and 4 for the offset of the advances make 76.
    const std::int64_t advancesAt = 76, textAt = advancesAt + 4 * std::ssize(advances);
    return drawing(84, {1, 0, 0, x, y, std::ssize(units) / 2, textAt, options},
                   longs(box) + longs({advances.empty() ? 0 : advancesAt}) + longs(advances) + units);
}

/// StretchBlt or AlphaBlend; both places are x, y, width and height.
inline std::string blit(int type, const Numbers& target, std::int64_t operation, const Numbers& source,
                        const std::string& info, const std::string& pixels) {
    // The fixed part ends at 108, where the bitmap's header starts; its pixels follow directly.
    return drawing(type, target,
                   longs({operation, source[0], source[1], real(1), 0, 0, real(1), 0, 0, 0, 0, 108, std::ssize(info),
                          108 + std::ssize(info), std::ssize(pixels), source[2], source[3]}) +
                       info + pixels);
}

}  // namespace emf

namespace wmf {

inline std::string record(int function, const Numbers& parameters = {}, std::string rest = {}) {
    rest.resize((rest.size() + 1) / 2 * 2);
    // Sizes are in words of two bytes, and the size and function themselves take three of them.
    return longs({3 + std::ssize(parameters) + std::ssize(rest) / 2}) + words({function}) + words(parameters) + rest;
}

inline std::string plainFile(const std::string& records) {
    return words({1, 9, 0x300, 0, 0, 4, 0, 0, 0}) + records + record(0);
}

/// The header counts tenths of millimetres.
inline std::string file(const std::string& records) {
    // 800 units at 254 to the inch are 80 millimetres. The window's height stands before its
    // width, as parameters are stored in reverse.
    return words({0xCDD7, 0x9AC6, 0, 0, 0, 800, 400, 254, 0, 0, 0}) + plainFile(record(0x20C, {40, 80}) + records);
}

inline std::string select(int number) { return record(0x12D, {number}); }
inline std::string brush(int color) { return record(0x2FC, {0, color & 0xFFFF, color >> 16, 0}); }

inline std::string font(int height, int characterSet, const std::string& name = "Arial") {
    // The character set is the high byte of its word.
    return record(0x2FB, {height, 0, 0, 0, 400, 0, characterSet << 8, 0, 0}, name + '\0');
}

}  // namespace wmf
}  // namespace folioport::graphics
