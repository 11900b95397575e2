#pragma once

#include <array>
#include <cmath>
#include <compare>
#include <span>

#include "graphics/fonts/files/CFontFileTrueType.h"

namespace folioport::graphics {

/// A glyph that others make up, each at its place and perhaps wider or narrower. Lengths are the font's units.
struct CompositeGlyph {
    static constexpr std::int16_t unstretched = 1 << 14;
    static constexpr std::size_t mostParts = 6;

    struct Part {
        std::uint16_t glyph = 0;
        std::int16_t factor = unstretched;
        std::int16_t x = 0;
        std::int16_t y = 0;

        int stretched(int length) const { return std::lround(1.0 * length * factor / unstretched); }
        auto operator<=>(const Part&) const = default;
    };

    std::array<Part, mostParts> parts{};
    std::uint16_t partCount = 0;
    std::uint16_t advance = 0;

    std::span<Part> usedParts() { return {parts.data(), partCount}; }
    std::span<const Part> usedParts() const { return {parts.data(), partCount}; }
    auto operator<=>(const CompositeGlyph&) const = default;
};

/// The font's file with these glyphs behind its own. It has TrueType outlines, and no more than 65,535 glyphs with
/// them.
std::string withComposites(const CFontFileTrueType& font, std::span<const CompositeGlyph> added);

}  // namespace folioport::graphics
