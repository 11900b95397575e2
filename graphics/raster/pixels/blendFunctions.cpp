/*
 * Computes blend modes in integers from 0 to 255, whose divisions drop the fraction. Modes that
 * treat red, green and blue apart are functions of two bytes, put into a shared loop as its
 * template argument. The other four take the colour as a whole and recombine its hue, saturation
 * and luminosity. A table offers the loops by mode, and the cost estimate tells them apart by
 * their addresses in it.
 */
#include "graphics/raster/pixels/blendFunctions.h"

#include "graphics/raster/pixels/bytes.h"

namespace folioport::graphics {
namespace {

// The formulas are those of PDF, with s for the source and b for the backdrop.

int multiplied(int s, int b) { return b * s / 255; }
int screened(int s, int b) { return b + s - b * s / 255; }
// The source decides between multiplying and screening: over a backdrop of 100, a source of 64
// gives 50 and one of 128 gives 101.
int hardLit(int s, int b) { return s >= 128 ? 255 - 2 * (255 - b) * (255 - s) / 255 : 2 * b * s / 255; }
// With the roles swapped, the backdrop decides instead.
int overlaid(int s, int b) { return hardLit(b, s); }
int darkened(int s, int b) { return std::min(s, b); }
int lightened(int s, int b) { return std::max(s, b); }
// A full source would divide by zero; it gives 255 even over black. A source of 128 lifts 100 to
// 200.
int dodged(int s, int b) { return s == 255 ? 255 : std::min(255, b * 255 / (255 - s)); }
// A source of 0 would divide by zero; it gives 0 even over white. A source of 128 lowers 200 to
// 146.
int burnt(int s, int b) { return s == 0 ? 0 : std::max(0, 255 - (255 - b) * 255 / s); }
int differenced(int s, int b) { return std::abs(b - s); }
int excluded(int s, int b) { return b + s - 2 * b * s / 255; }
int xored(int s, int b) { return s ^ b; }

int softLit(int s, int b) {
    // Darkens, and least near black and white: a source of 64 takes 100 down to 70.
    if (s < 128) return b - (255 - 2 * s) * b * (255 - b) / (255 * 255);
    const int lighter =
        b < 64 ? ((16 * b - 12 * 255) * b / 255 + 4 * 255) * b / 255 : static_cast<int>(std::sqrt(255 * b));
    return b + (2 * s - 255) * (lighter - b) / 255;
}

template <int (*blend)(int, int)>
void blendComponents(const Rgba* source, std::span<Rgba> backdrop) {
    for (Rgba& color : backdrop) {
        color.red = blend(source->red, color.red);
        color.green = blend(source->green, color.green);
        color.blue = blend(source->blue, color.blue);
        ++source;
    }
}

/// Red, green and blue, which may leave their range on the way.
using Components = std::array<int, 3>;

int luminosity(const Components& color) { return luminosityOf(color[0], color[1], color[2]); }
int saturation(const Components& color) { return std::ranges::max(color) - std::ranges::min(color); }

Components withSaturation(Components color, int wanted) {
    const int lowest = std::ranges::min(color), present = saturation(color);
    // Moves the lowest component to 0 and the highest to the wanted saturation: 200, 100, 50 with
    // 75 wanted becomes 75, 25, 0. A gray has no spread to divide by and becomes black.
    for (int& component : color) component = present > 0 ? (component - lowest) * wanted / present : 0;
    return color;
}

/// A colour that leaves the range is drawn towards its gray until it fits.
Components withLuminosity(Components color, int wanted) {
    const int change = wanted - luminosity(color);
    for (int& component : color) component += change;
    // These are copies, so they hold while the loop changes the components. The spread is at most
    // 255, so only one end can leave the range; as the wanted value lies within it, neither
    // divisor is 0. Red 255, 0, 0 with 128 wanted is shifted to 306, 51, 51 and drawn in to 255,
    // 74, 74.
    const auto [lowest, highest] = std::ranges::minmax(color);
    for (int& component : color) {
        if (lowest < 0) component = wanted + (component - wanted) * wanted / (wanted - lowest);
        if (highest > 255) component = wanted + (component - wanted) * (255 - wanted) / (highest - wanted);
    }
    return color;
}

Components hueOver(Components s, Components b) {
    // Luminosity comes last, because setting the saturation changes it.
    return withLuminosity(withSaturation(s, saturation(b)), luminosity(b));
}
Components saturationOver(Components s, Components b) {
    return withLuminosity(withSaturation(b, saturation(s)), luminosity(b));
}
Components colorOver(Components s, Components b) { return withLuminosity(s, luminosity(b)); }
Components luminosityOver(Components s, Components b) { return withLuminosity(b, luminosity(s)); }

template <Components (*blend)(Components, Components)>
void blendColors(const Rgba* source, std::span<Rgba> backdrop) {
    for (Rgba& color : backdrop) {
        const Components result =
            blend({source->red, source->green, source->blue}, {color.red, color.green, color.blue});
        // Stored only after the whole blend, since each result depends on all three components.
        color.red = result[0];
        color.green = result[1];
        color.blue = result[2];
        ++source;
    }
}

}  // namespace

// The order must be that of SBlendMode, and costOfBlend() relies on the four whole-colour modes
// being last.
const std::array<SBlendFn, BlendLuminosity + 1> blendFunctions = {
    nullptr,
    blendComponents<multiplied>,
    blendComponents<screened>,
    blendComponents<overlaid>,
    blendComponents<darkened>,
    blendComponents<lightened>,
    blendComponents<dodged>,
    blendComponents<burnt>,
    blendComponents<hardLit>,
    blendComponents<softLit>,
    blendComponents<differenced>,
    blendComponents<excluded>,
    blendColors<hueOver>,
    blendColors<saturationOver>,
    blendColors<colorOver>,
    blendColors<luminosityOver>,
};

double costOfBlend(SBlendFn blend) {
    constexpr double ofComponents = 6, ofSoftLight = 13, ofColors = 16;
    if (!blend) return 0;
    if (blend == blendFunctions[BlendSoftLight]) return ofSoftLight;
    const std::span colorBlends = std::span(blendFunctions).subspan(BlendHue);
    // A function outside the table, such as xorBlend(), counts as one of components.
    return std::ranges::count(colorBlends, blend) > 0 ? ofColors : ofComponents;
}

void xorBlend(const Rgba* source, std::span<Rgba> backdrop) { blendComponents<xored>(source, backdrop); }

}  // namespace folioport::graphics
