#pragma once

#include <span>

#include "graphics/drawing/GradientShader.h"

namespace folioport::graphics {

/// The paint of fills and strokes. It is immutable, so states share it.
class SPattern {
public:
    virtual ~SPattern() = default;

    /// The colours of the pixels from (x, y) to the right, not premultiplied.
    virtual void colorsAt(std::int32_t x, std::int32_t y, std::span<Rgba> colors) const = 0;
    /// Whether the colour is the same everywhere.
    virtual bool isUniform() const = 0;
    /// Of a pixel's colour, in nanoseconds.
    virtual double costOfPixel() const { return 2; }

    Rgba colorAt(std::int32_t x, std::int32_t y) const {
        Rgba color;
        colorsAt(x, y, {&color, 1});
        return color;
    }
};

/// One colour everywhere.
class SSolidColor final : public SPattern {
public:
    explicit SSolidColor(Rgba color) : color_(color) {}

    void colorsAt(std::int32_t, std::int32_t, std::span<Rgba> colors) const override {
        std::ranges::fill(colors, color_);
    }
    bool isUniform() const override { return true; }

private:
    Rgba color_;
};

/// A gradient as a paint.
class SGradient final : public SPattern {
public:
    /// `toPixels` leads from the coordinates of the path that is filled to those of the bitmap.
    SGradient(const Gradient& gradient, const Matrix& toPixels)
        : shader_(gradient, toPixels), costOfPixel_(gradient.radial ? 13 : 5) {}

    void colorsAt(std::int32_t x, std::int32_t y, std::span<Rgba> colors) const override {
        shader_.shade(x, y, colors);
    }
    bool isUniform() const override { return false; }
    double costOfPixel() const override { return costOfPixel_; }

private:
    GradientShader shader_;
    double costOfPixel_;
};

}  // namespace folioport::graphics
