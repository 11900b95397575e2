#pragma once

#include <string>
#include <vector>

#include "graphics/fonts/files/sfnt.h"
#include "platform/files/bigEndian.h"

namespace folioport::graphics {

inline const std::string liberationSans = "/usr/share/fonts/truetype/liberation2/LiberationSans-Regular.ttf";
inline const std::string chineseCollection = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
inline const std::string nimbusSans = "/usr/share/fonts/opentype/urw-base35/NimbusSans-Regular.otf";

/// These 16-bit words, and zeros up to `size`.
inline std::string words(const std::vector<int>& values, std::size_t size = 0) {
    std::string bytes;
    for (const int value : values) appendBigEndian(bytes, value, 2);
    bytes.resize(std::max(size, bytes.size()));
    return bytes;
}

/// A glyph of `bytes` bytes with the points (0, 0), (side, 0) and (side, side).
inline std::string triangle(int side, std::size_t bytes = 30) {
    std::string glyph = words({1, 0, 0, side, side, 2, 0}) + "\1\1\1" + words({0, side, 0, 0, 0, side});
    glyph.resize(bytes);
    return glyph;
}

/// A glyph that shows others, unmoved; the first has a scale of 1, which makes its record longer.
inline std::string composite(int first, int second) {
    return words({-1, 0, 0, 0, 0, 0x2B, first, 0, 0, 0x4000, 0x02, second, 0});
}

/// The least TrueType font: short offsets, and one advance of 500 for all glyphs.
struct MadeFont {
    MadeFont(std::string glyf, const std::vector<int>& offsets) {
        const int count = offsets.size() - 1;
        tables = {{"head", words({1, 0, 0, 0, 0, 0, 0x5F0F, 0x3CF5, 0, 1000}, sfnt::headSize)},
                  {"hhea", words({1, 0}, sfnt::hheaMetricCount) + words({1})},
                  {"maxp", words({1, 0, count, 99, 9, 99, 9, 2, 0, 0, 0, 0, 0, 0, 2, 9})},
                  {"hmtx", words({500}, 2 + 2 * count)},
                  {"glyf", std::move(glyf)}};
        for (const int offset : offsets) tables["loca"] += words({offset / 2});
    }

    static MadeFont of(const std::vector<std::string>& glyphs) {
        std::string glyf;
        std::vector<int> offsets{0};
        for (const std::string& glyph : glyphs) offsets.push_back((glyf += glyph).size());
        return {glyf, offsets};
    }

    std::string bytes() const { return sfnt::assemble(sfnt::trueTypeVersion, tables); }

    sfnt::Tables tables;
};

}  // namespace folioport::graphics
