#pragma once

#include <cstdint>
#include <mutex>
#include <vector>

namespace folioport::graphics {

enum SScreenKind { ScreenDispersed, ScreenClustered, ScreenStochasticClustered };

struct SScreenParams {
    SScreenKind kind = ScreenDispersed;
    std::int32_t size = 2;
    std::int32_t dotRadius = 2;  // of the stochastic kind
    double gamma = 1;
    double blackThreshold = 0;
    double whiteThreshold = 1;
};

/// A halftone screen: a square of thresholds, tiled over a one-bit bitmap. It is built at its first use and never
/// changes, so states and threads share it.
class SScreen {
public:
    explicit SScreen(const SScreenParams& params = {}) : params_(params) {}

    std::int32_t size() const { return cells().size; }
    /// Whether the gray makes this pixel white.
    bool pixelOn(std::int32_t x, std::int32_t y, std::uint8_t gray) const;
    /// Whether pixelOn() answers the same for every pixel.
    bool isUniform(std::uint8_t gray) const { return gray < cells().lowest || gray >= cells().highest; }
    /// Sets or clears the bits from `x` on in `row`, which is the row `y` of a bitmap.
    void halftone(std::int32_t x, std::int32_t y, const std::uint8_t* grays, std::int32_t count,
                  std::uint8_t* row) const;

private:
    struct Cells {
        std::int32_t size = 0;
        std::vector<std::uint8_t> thresholds;  // row by row, from 1 to 255
        std::uint8_t lowest = 0;
        std::uint8_t highest = 0;
    };

    const Cells& cells() const;

    SScreenParams params_;
    mutable std::once_flag built_;
    mutable Cells cells_;
};

}  // namespace folioport::graphics
