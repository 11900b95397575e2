/*
 * Renders glyphs to images and keeps them, in one cache for each thread. place() splits an origin
 * into a whole pixel and a fraction; find() looks the image up by face, matrix, glyph and
 * fraction, and on a miss render() makes it and add() stores it. An image handed out refers to
 * pixels in the cache, so use it before the next lookup, which may empty everything.
 */
#include "graphics/raster/glyphs/GlyphCache.h"

#include <bit>

#include "graphics/fonts/faces/Face.h"
#include "graphics/raster/glyphs/renderOutline.h"

namespace folioport::graphics {
namespace {

constexpr double largestEmWithFractions = 50;  // pixels
constexpr double farthestGlyphOrigin = 1 << 28;
// Of the map's node and bucket, and of the allocator.
constexpr std::size_t bytesBesideEntry = 48;

// To the nearest fraction or the nearest whole pixel; in fractions.
int nearestPlace(double pixels, bool withFractions) {
    // With 4 fractions, 10.3 becomes 41 quarters, or 40 when whole pixels count.
    return withFractions ? static_cast<int>(std::floor(pixels * GlyphCache::fractions + 0.5))
                         : static_cast<int>(std::floor(pixels + 0.5)) * GlyphCache::fractions;
}

}  // namespace

GlyphCache& GlyphCache::ofThread() {
    static thread_local GlyphCache cache;
    return cache;
}

bool GlyphCache::heedsFractions(const GlyphLook& look) {
    const Matrix& m = look.matrix;
    // c and d give the em's height in pixels. (0, -40) makes 1600, within 2500; (0, 60) makes 3600
    // and gets whole pixels.
    return look.antialiased && m.c * m.c + m.d * m.d <= largestEmWithFractions * largestEmWithFractions;
}

std::optional<PlacedGlyph> GlyphCache::place(const FontFile& font, std::uint32_t id, const GlyphLook& look) {
    const Matrix& m = look.matrix;
    // Negated so that NaN fails too; the bound keeps the casts to int in range.
    if (!(std::abs(m.e) + std::abs(m.f) < farthestGlyphOrigin)) return std::nullopt;
    // A level or an upright base line lies between two rows or columns of pixels, which keeps it sharp.
    const bool withFractions = heedsFractions(look);
    const int x = nearestPlace(m.e, withFractions && m.a != 0), y = nearestPlace(m.f, withFractions && m.b != 0);
    // The mask needs a power of two, and works below zero: with 4 fractions, -3 gives 1, and (-3 -
    // 1) / 4 = -1, so the place is -1 + 1/4.
    const int xFraction = x & (fractions - 1), yFraction = y & (fractions - 1);
    const auto image = find(font, id, look, xFraction, yFraction);
    if (!image) return std::nullopt;
    return PlacedGlyph{(x - xFraction) / fractions, (y - yFraction) / fractions, *image};
}

std::optional<SGlyphImage> GlyphCache::find(const FontFile& font, std::uint32_t id, const GlyphLook& look,
                                            int xFraction, int yFraction) {
    const Matrix& m = look.matrix;
    if (!(std::abs(m.a) + std::abs(m.b) + std::abs(m.c) + std::abs(m.d) < farthestGlyphOrigin)) return std::nullopt;
    const Face& face = Face::of(font);
    const Key key{face.serialNumber(),
                  {float(m.a) + 0, float(m.b) + 0, float(m.c) + 0, float(m.d) + 0},  // -0 becomes 0, for the hash
                  id,
                  static_cast<std::uint8_t>(xFraction),
                  static_cast<std::uint8_t>(yFraction),
                  look.embolden,
                  look.antialiased};
    const auto found = entries_.find(key);
    // A glyph without an outline is stored as well, so that the face isn't asked again.
    return found != entries_.end() ? found->second.image : add(key, render(face, key));
}

// Only the key counts, so that an image doesn't depend on which of its like was asked for first.
GlyphCache::Entry GlyphCache::render(const Face& face, const Key& key) {
    const auto [a, b, c, d] = key.matrix;
    const Matrix matrix{a, b, c, d, double(key.xFraction) / fractions, double(key.yFraction) / fractions};
    Entry entry;
    if (const auto outline = face.outline(key.id)) {
        entry.image = renderOutline(*outline, {matrix, key.embolden, key.antialiased}, entry.pixels);
    }
    return entry;
}

std::optional<SGlyphImage> GlyphCache::add(const Key& key, Entry entry) {
    const std::size_t size = sizeof key + sizeof entry + bytesBesideEntry + entry.pixels.size();
    // Everything goes at once when the capacity is passed. An entry larger than the capacity is
    // still kept, alone.
    if (bytes_ + size > capacity) {
        entries_.clear();
        bytes_ = 0;
    }
    bytes_ += size;
    return entries_.emplace(key, std::move(entry)).first->second.image;
}

std::size_t GlyphCache::Hash::operator()(const Key& key) const {
    constexpr std::uint64_t goldenRatio = 0x9E3779B97F4A7C15;
    std::uint64_t hash = 0;
    // Equal keys must have equal bytes, so Key mustn't have padding.
    for (const std::uint64_t word : std::bit_cast<std::array<std::uint64_t, sizeof key / sizeof hash>>(key)) {
        // Products carry upwards, so the rotation brings the well mixed high bits down.
        hash = std::rotl((hash ^ word) * goldenRatio, 29);
    }
    return hash;
}

}  // namespace folioport::graphics
