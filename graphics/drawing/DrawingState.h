#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "graphics/drawing/Clip.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::graphics {

/// A colour as takers use it.
struct Rgba {
    std::uint8_t red = 0, green = 0, blue = 0, alpha = 255;

    /// From 0x00BBGGRR, whatever its top byte holds.
    static Rgba from(std::int32_t color, std::int32_t alpha) {
        const auto byte = [](std::int32_t value) { return static_cast<std::uint8_t>(value); };
        return {byte(color), byte(color >> 8), byte(color >> 16), byte(std::clamp(alpha, 0, 255))};
    }
    bool operator==(const Rgba&) const = default;
};

// The five records keep what they were given; their functions tell what that means for drawing.

struct CPen {
    std::int32_t color = 0;
    std::int32_t alpha = 255;
    double size = 1;
    std::uint8_t dashStyle = IKwRenderer::solidLine;
    std::uint8_t startCap = IKwRenderer::flatCap;
    std::uint8_t endCap = IKwRenderer::flatCap;
    std::uint8_t join = IKwRenderer::miterJoin;
    std::vector<double> dashPattern;  // points
    double dashOffset = 0;            // points
    std::int32_t align = 0;
    double miterLimit = 0.5;

    bool operator==(const CPen&) const = default;
    Rgba rgba() const { return Rgba::from(color, alpha); }
    /// Millimetres; 0 is the thinnest line.
    double width() const { return std::isfinite(size) ? std::max(size, 0.0) : 0; }
    double miter() const { return miterLimit >= 1 && std::isfinite(miterLimit) ? miterLimit : 10; }
    /// The lengths of dashes and gaps of any style, in points. Empty for a solid line, which a pattern with a negative
    /// length or without any length is too.
    std::vector<double> dashes() const;
};

struct CBrush {
    std::int32_t type = IKwRenderer::solidBrush;
    std::int32_t color1 = 0;
    std::int32_t color2 = 0;
    std::int32_t alpha1 = 255;
    std::int32_t alpha2 = 255;
    std::string texturePath;
    std::int32_t textureAlpha = 255;
    std::int32_t textureMode = 0;
    std::int32_t hasRectangle = 0;
    Box rectangle;
    double linearAngle = 0;
    std::shared_ptr<const Gradient> lastGradient;

    bool operator==(const CBrush&) const = default;
    Rgba rgba() const { return Rgba::from(color1, alpha1); }
    /// What fills in place of the colour, if anything; the alpha still counts.
    const Gradient* gradient() const { return type == IKwRenderer::gradientBrush ? lastGradient.get() : nullptr; }
};

struct CFont {
    static constexpr std::int32_t underlineBits = 0x7C;

    std::string path;
    std::string name = "Arial";
    double size = 12;        // points
    std::int32_t style = 0;  // bits of IKwRenderer::Style
    std::int32_t stringGid = 0;
    double characterSpace = 0;

    bool operator==(const CFont&) const = default;
    bool bold() const { return style & IKwRenderer::boldStyle; }
    bool italic() const { return style & IKwRenderer::italicStyle; }
    bool underline() const { return style & underlineBits; }
    bool strikeout() const { return style & IKwRenderer::strikeoutStyle; }
};

struct CShadow {
    std::int32_t visible = 0;
    double distanceX = 15;
    double distanceY = 15;
    double blurSize = 0;
    std::int32_t color = 0;
    std::int32_t alpha = 120;
};

struct CEdgeText {
    std::int32_t visible = 0;
    double distance = 5;
    std::int32_t color = 0;
    std::int32_t alpha = 255;
};

/// All that governs a drawing command.
struct DrawingState {
    CPen pen;
    CBrush brush;
    CFont font;
    CShadow shadow;
    CEdgeText edge;
    Matrix transform;  // from the command's coordinates into the page's
    std::shared_ptr<const Clip> clip;
};

}  // namespace folioport::graphics
