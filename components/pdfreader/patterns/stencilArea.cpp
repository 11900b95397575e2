/*
 * Turns the set bits of a one-bit picture into a path of rectangles, one for each horizontal run
 * in a sampled row. The exported function picks a first stride from the picture's size and the
 * helper scans at that stride. When the helper gives up because of too many runs, the scan begins
 * anew with the stride doubled.
 */
#include "components/pdfreader/patterns/stencilArea.h"

#include "graphics/raster/pixels/bytes.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t mostStencilRuns = 150'000;
constexpr double costOfStencilRun = 800, costOfStencilBit = 2;  // nanoseconds

/// Nothing when there are too many runs.
std::optional<graphics::Path> runsOfStencil(const Picture& stencil, std::int64_t stride, const std::stop_token& stop,
                                            const graphics::Workload& work) {
    graphics::Path area;
    std::size_t runs = 0;
    const auto corner = [&](double x, double y) {
        // Clamped because the last step may pass the edge: with a width of 10 and a stride of 4, a
        // run can end at x = 12.
        return graphics::Point{std::min(x / stencil.width, 1.0), std::max(1 - y / stencil.height, 0.0)};
    };
    for (std::int64_t y = 0; y < stencil.height; y += stride) {
        if (stop.stop_requested()) throw Cancelled();
        work.count(costOfStencilBit * stencil.width / stride);
        const auto* const row = reinterpret_cast<const std::uint8_t*>(stencil.bytes.data()) + y * stencil.rowSize();
        for (std::int64_t x = 0; x < stencil.width; x += stride) {
            const std::int64_t start = x;
            while (x < stencil.width && graphics::isBitSet(row, x)) x += stride;
            if (x == start) continue;
            if (++runs > mostStencilRuns) return {};
            work.count(costOfStencilRun);
            area.moveTo(corner(start, y));
            for (const auto point : {corner(x, y), corner(x, y + stride), corner(start, y + stride)})
                area.lineTo(point);
            area.close();
        }
    }
    return area;
}

}  // namespace

graphics::Path stencilArea(const Picture& stencil, const std::stop_token& stop, const graphics::Workload& work) {
    constexpr double mostSamples = 25e6;
    // A picture of 10,000 by 10,000 starts at 1 + sqrt(4) = 3.
    auto stride = 1 + static_cast<std::int64_t>(std::sqrt(1.0 * stencil.width * stencil.height / mostSamples));
    // This ends, since a stride beyond both sides leaves a single sample and so one run at most.
    for (;; stride *= 2) {
        if (std::optional<graphics::Path> area = runsOfStencil(stencil, stride, stop, work)) return std::move(*area);
    }
}

}  // namespace folioport::pdfreader
