#include "graphics/drawing/DrawingState.h"

#include <numeric>

namespace folioport::graphics {

std::vector<double> CPen::dashes() const {
    constexpr double thinnestLine = 0.75;  // the dashes of a hairline are those of a line of one pixel on a screen
    const double w = width() > 0 ? width() / millimetresPerPoint : thinnestLine;
    switch (dashStyle) {
        case IKwRenderer::dashed: return {4 * w, 3 * w};
        case IKwRenderer::dotted: return {w, w};
        case IKwRenderer::dashDot: return {4 * w, 3 * w, w, 3 * w};
        case IKwRenderer::dashDotDot: return {8 * w, 3 * w, w, 3 * w, w, 3 * w};
        case IKwRenderer::customDashes: break;
        default: return {};
    }
    const double period = std::accumulate(dashPattern.begin(), dashPattern.end(), 0.0);
    const bool sound = period > 0 && std::isfinite(period + dashOffset) && std::ranges::min(dashPattern) >= 0;
    return sound ? dashPattern : std::vector<double>();
}

}  // namespace folioport::graphics
