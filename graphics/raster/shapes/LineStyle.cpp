#include "graphics/raster/shapes/LineStyle.h"

#include <algorithm>
#include <cmath>

namespace folioport::graphics {

void LineStyle::setDashes(std::span<const double> lengths, double phase) {
    dashEnds = nullptr;
    dashPhase = phase;
    // Of an odd number each is a dash and a gap in turn.
    std::vector<double> ends(lengths.size() % 2 == 0 ? lengths.size() : 2 * lengths.size());
    double end = 0;
    for (std::size_t i = 0; i < ends.size(); ++i) ends[i] = end += std::max(lengths[i % lengths.size()], 0.0);
    if (end > 0 && std::isfinite(end)) dashEnds = std::make_shared<std::vector<double>>(std::move(ends));
}

}  // namespace folioport::graphics
