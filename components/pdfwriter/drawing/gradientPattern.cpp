/*
 * Turns a gradient into a PDF shading pattern. gradientPattern() wraps the dictionary of
 * shadingOf(), whose colours come from functionOf(): one blend for each stretch between stops,
 * stitched together if there are several. canBePattern() has to hold first, because functionOf()
 * reads the last stop without a check, and the alpha of the stops is not written.
 */
#include "components/pdfwriter/drawing/gradientPattern.h"

#include "graphics/drawing/DrawingState.h"

namespace folioport::pdfwriter {

namespace {

constexpr int interpolationFunction = 2, stitchingFunction = 3;
constexpr int axialShading = 2, radialShading = 3;
constexpr int shadingPattern = 2;

CPdfArray componentsOf(const GradientStop& stop) {
    const auto color = graphics::Rgba::from(stop.color, stop.alpha);
    return {color.red / 255.0, color.green / 255.0, color.blue / 255.0};
}

CPdfDict blendBetween(const GradientStop& from, const GradientStop& to) {
    return {{"FunctionType", interpolationFunction},
            {"Domain", CPdfArray{0, 1}},
            {"C0", componentsOf(from)},
            {"C1", componentsOf(to)},
            {"N", 1}};
}

/// The first colour holds from 0 on, the last up to 1.
CPdfObject functionOf(std::vector<GradientStop> stops) {
    constexpr double shortestBlend = 2e-5;  // bounds must rise, also as they are written
    // Stops at 0.2 and 0.6 give three blends, with bounds 0.2 and 0.6: the first colour alone, the
    // change, and the last colour alone. Stops at 0 and 1 need just one blend, which is returned
    // without stitching.
    stops.push_back({1, stops.back().color});
    CPdfArray blends, bounds, ranges;
    double reached = 0;
    const GradientStop* before = &stops.front();
    for (const GradientStop& stop : stops) {
        if (const double end = std::min(stop.position, 1.0); end - reached >= shortestBlend) {
            if (!blends.empty()) bounds.push_back(reached);
            blends.push_back(blendBetween(*before, stop));
            ranges.insert(ranges.end(), {0, 1});
            reached = end;
        }
        // Moves on even when no blend was written. Of two stops at one place, the second thus
        // starts the next blend, which gives a sharp edge.
        before = &stop;
    }
    if (blends.size() == 1) return blends.front();
    return CPdfDict{{"FunctionType", stitchingFunction},
                    {"Domain", CPdfArray{0, 1}},
                    {"Functions", blends},
                    {"Bounds", bounds},
                    {"Encode", ranges}};
}

CPdfDict shadingOf(const Gradient& g) {
    return {{"ShadingType", g.radial ? radialShading : axialShading},
            {"ColorSpace", Name{"DeviceRGB"}},
            {"Coords", g.radial ? CPdfArray{g.x0, g.y0, g.r0, g.x1, g.y1, g.r1} : CPdfArray{g.x0, g.y0, g.x1, g.y1}},
            {"Function", functionOf(g.stops)},
            {"Extend", CPdfArray{g.extendStart, g.extendEnd}}};
}

}  // namespace

bool canBePattern(const Gradient& gradient) {
    const auto isOpaque = [](const GradientStop& stop) { return stop.alpha >= 255; };
    return !gradient.stops.empty() && std::ranges::all_of(gradient.stops, isOpaque) && gradient.r0 >= 0 &&
           gradient.r1 >= 0;
}

Reference gradientPattern(CPdfXref& objects, const Gradient& gradient, const graphics::Matrix& toSheet) {
    CPdfDict pattern{{"PatternType", shadingPattern},
                     {"Matrix", graphics::Matrix::from(gradient.matrix).then(toSheet)}};
    // The shading is looked up as an object of its own, so that gradients which differ only in
    // their matrix can share it.
    pattern.Add("Shading", objects.findOrAdd(shadingOf(gradient)));
    return objects.findOrAdd(std::move(pattern));
}

}  // namespace folioport::pdfwriter
