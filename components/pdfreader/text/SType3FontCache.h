#pragma once

#include <array>
#include <memory>
#include <unordered_map>
#include <vector>

#include "graphics/drawing/geometry.h"
#include "graphics/raster/glyphs/SGlyphImage.h"
#include "graphics/raster/pixels/SBitmap.h"

namespace folioport::pdfreader {

/// The shape of a Type 3 glyph. It is painted once, finer than the page, and gives its image for each place within a
/// pixel; so glyphs that are coarse pictures keep their form and their distances.
class SType3Glyph {
public:
    /// `shape` has `fineness` pixels each way for one of the page, and only `inked` isn't empty. The glyph's origin
    /// lies at the corner of its pixel (originX, originY).
    SType3Glyph(const graphics::SBitmap& shape, const graphics::PixelBox& inked, int originX, int originY,
                int fineness);

    int fineness() const { return fineness_; }
    /// With the origin so many fine pixels right of and below a pixel's corner.
    graphics::SGlyphImage image(int xFraction, int yFraction);
    /// With all its images.
    std::size_t bytes() const { return 2 * shape_.size() + sizeof(*this); }

private:
    graphics::PixelBox box_;  // of the shape, around the origin
    int fineness_;
    std::vector<std::uint8_t> shape_;
    std::vector<std::vector<std::uint8_t>> images_;  // by the fractions; made when first asked for
};

/// The Type 3 glyphs that were painted. It begins anew when it is full, so a glyph holds until the next is added.
class SType3FontCache {
public:
    struct Key {
        std::uint64_t font;
        std::uint32_t code;
        std::array<float, 4> matrix;  // from the glyph's space to pixels

        bool operator==(const Key&) const = default;
    };

    /// Null when it isn't known.
    SType3Glyph* find(const Key& key);
    SType3Glyph& add(const Key& key, SType3Glyph glyph);
    std::size_t bytes() const { return bytes_; }

private:
    static constexpr std::size_t capacity = 8 << 20;

    struct Hash {
        std::size_t operator()(const Key& key) const;
    };

    std::unordered_map<Key, SType3Glyph, Hash> glyphs_;
    std::size_t bytes_ = 0;
};

}  // namespace folioport::pdfreader
