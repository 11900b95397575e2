#pragma once

#include <array>

#include "components/pdfreader/filters/jbig2/coding/segmentFields.h"

namespace folioport::pdfreader {

/// A pixel of a context whose place the file chooses; it counts from the pixel that is decoded.
struct AdaptivePixel {
    int x = 0;
    int y = 0;

    bool operator==(const AdaptivePixel&) const = default;
};

/// Those that a template doesn't use come last.
using AdaptivePixels = std::array<AdaptivePixel, 4>;

inline AdaptivePixels readAdaptivePixels(Stream& data, int count) {
    AdaptivePixels pixels;
    for (int i = 0; i < count; ++i) pixels[i] = {readInt8(data), readInt8(data)};
    return pixels;
}

}  // namespace folioport::pdfreader
