/*
 * Gives the raster tests a small page to paint on and ways to read it back as colours, as an
 * amount of ink or as text. A test paints through the arrow operator and then looks at the bitmap,
 * which the rasteriser writes to directly. Ink is judged by the green channel alone, so pure red
 * and pure blue count as black.
 */
#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "graphics/raster/SRasterizer.h"

namespace folioport::graphics {

inline constexpr Rgba white{255, 255, 255}, black{0, 0, 0}, red{255, 0, 0}, blue{0, 0, 255};

// The first point goes through lineTo as well, so the path begins without a separate move.
inline Path polyline(std::initializer_list<Point> points, bool closed = false) {
    Path path;
    for (const Point point : points) path.lineTo(point);
    if (closed) path.close();
    return path;
}

inline std::shared_ptr<const SPattern> solid(Rgba color) { return std::make_shared<SSolidColor>(color); }

// The channel that differs most decides. The unary plus prints the channels as numbers instead of
// characters.
inline testing::AssertionResult isNear(Rgba found, Rgba expected, int within = 2) {
    const int difference = std::max({std::abs(found.red - expected.red), std::abs(found.green - expected.green),
                                     std::abs(found.blue - expected.blue), std::abs(found.alpha - expected.alpha)});
    if (difference <= within) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "it is " << +found.red << " " << +found.green << " " << +found.blue << " "
                                       << +found.alpha;
}

/// A white bitmap with its rasteriser.
struct Sheet {
    // Must stay declared before the rasteriser, which is constructed with a reference to it.
    SBitmap bitmap;
    SRasterizer rasterizer;

    Sheet(int width, int height, SColorMode mode = ModeRGB8, bool withAlpha = false)
        : bitmap(width, height, 1, mode, withAlpha), rasterizer(bitmap, true) {
        rasterizer.erase(white);
        // Forgets the erasing, so that dirtyRect covers only what the test paints.
        rasterizer.resetDirtyRect();
    }

    SRasterizer* operator->() { return &rasterizer; }
    Rgba at(int x, int y) const {
        Rgba color;
        bitmap.getPixel(x, y, color);
        return color;
    }
    /// From 0 for white to 255 for black.
    int inkAt(int x, int y) const { return 255 - at(x, y).green; }
    /// In black pixels.
    double ink() const {
        double sum = 0;
        for (int y = 0; y < bitmap.height(); ++y) {
            for (int x = 0; x < bitmap.width(); ++x) sum += inkAt(x, y) / 255.0;
        }
        return sum;
    }
    /// "#" for black, "." for white and "+" between them.
    std::string row(int y) const {
        std::string text;
        // Two levels of rounding are forgiven at both ends: 253 to 255 is "#", 0 to 2 is ".".
        for (int x = 0; x < bitmap.width(); ++x) text += inkAt(x, y) > 252 ? '#' : inkAt(x, y) < 3 ? '.' : '+';
        return text;
    }
    /// Each row ends with "|".
    std::string rows() const {
        std::string text;
        for (int y = 0; y < bitmap.height(); ++y) text += row(y) + "|";
        return text;
    }
};

}  // namespace folioport::graphics
