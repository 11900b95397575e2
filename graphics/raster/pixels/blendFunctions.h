#pragma once

#include <array>
#include <span>

#include "graphics/drawing/DrawingState.h"

namespace folioport::graphics {

/// Blends a span: each colour of `backdrop` becomes its blend with that of `source`. Alpha stays as it is. Gray has
/// three equal components.
using SBlendFn = void (*)(const Rgba* source, std::span<Rgba> backdrop);

enum SBlendMode {
    BlendNormal,
    BlendMultiply,
    BlendScreen,
    BlendOverlay,
    BlendDarken,
    BlendLighten,
    BlendColorDodge,
    BlendColorBurn,
    BlendHardLight,
    BlendSoftLight,
    BlendDifference,
    BlendExclusion,
    BlendHue,
    BlendSaturation,
    BlendColor,
    BlendLuminosity
};

/// By their SBlendMode; the normal mode has none.
extern const std::array<SBlendFn, BlendLuminosity + 1> blendFunctions;

/// For a pixel, in nanoseconds.
double costOfBlend(SBlendFn blend);

void xorBlend(const Rgba* source, std::span<Rgba> backdrop);

}  // namespace folioport::graphics
