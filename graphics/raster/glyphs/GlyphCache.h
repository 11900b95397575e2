#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

#include "graphics/drawing/geometry.h"
#include "graphics/raster/glyphs/SGlyphImage.h"
#include "interfaces/drawing/FontFile.h"

namespace folioport::graphics {

class Face;

/// How a glyph is to look.
struct GlyphLook {
    Matrix matrix;  // from the em square of glyphOutline() to pixels
    bool embolden = false;
    bool antialiased = true;
};

/// A glyph's image, and the pixel of its origin.
struct PlacedGlyph {
    int x = 0;
    int y = 0;
    SGlyphImage image;
};

/// The images of the glyphs that a thread has drawn. It keeps no font alive, and begins anew when it is full; so an
/// image holds until the next one is asked for.
///
/// A glyph that is too large has no image, and is to be filled as a path. Nor has one that FreeType refuses.
class GlyphCache {
public:
    static constexpr std::size_t capacity = 8 << 20;  // bytes
    static constexpr int largestImage = 256;          // pixels, each way
    static constexpr int fractions = 4;               // places within a pixel, each way

    static GlyphCache& ofThread();

    /// The glyph as near as pays to where the look's matrix puts it.
    std::optional<PlacedGlyph> place(const FontFile& font, std::uint32_t id, const GlyphLook& look);
    /// The glyph with its origin so many fractions right of and below a pixel's corner, wherever the matrix puts it.
    std::optional<SGlyphImage> find(const FontFile& font, std::uint32_t id, const GlyphLook& look, int xFraction,
                                    int yFraction);

    std::size_t bytes() const { return bytes_; }
    /// Whether glyphs so drawn are small enough for fractions of a pixel to show.
    static bool heedsFractions(const GlyphLook& look);

private:
    struct Key {
        std::uint64_t face;
        std::array<float, 4> matrix;
        std::uint32_t id;
        std::uint8_t xFraction, yFraction;
        bool embolden, antialiased;

        bool operator==(const Key&) const = default;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };
    struct Entry {
        std::optional<SGlyphImage> image;
        std::vector<std::uint8_t> pixels;
    };

    static Entry render(const Face& face, const Key& key);
    std::optional<SGlyphImage> add(const Key& key, Entry entry);

    std::unordered_map<Key, Entry, Hash> entries_;
    std::size_t bytes_ = 0;
};

}  // namespace folioport::graphics
