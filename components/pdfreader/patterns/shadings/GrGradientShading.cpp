/*
 * Turns axial and radial shadings into gradients with stops. On creation the colours are sampled
 * as an even ramp, which addStops thins out to the places where the course bends. What depends on
 * the use, the matrix and the opacity, is added later to a copy, so one shading can serve many
 * fills.
 */
#include "components/pdfreader/patterns/shadings/GrGradientShading.h"

#include "components/pdfreader/patterns/numbersOr.h"
#include "components/pdfreader/patterns/shadings/ShadingColors.h"
#include "graphics/raster/pixels/bytes.h"

namespace folioport::pdfreader {
namespace {

constexpr float unseenDeviation = 0.75f;  // of 255

GradientStop stopAt(const std::vector<Shade>& ramp, std::size_t index) {
    // Places run from 0 to 1 whatever the domain is, since the ramp has already gone through it:
    // index 51 of 256 is at 0.2.
    return {index / (ramp.size() - 1.0), bgrValueOf(ramp[index])};
}

/// Adds those behind `first` and up to `last` that don't lie on a line between their neighbours.
void addStops(const std::vector<Shade>& ramp, std::size_t first, std::size_t last, std::vector<GradientStop>& stops) {
    std::size_t farthest = last;
    float largestDeviation = unseenDeviation;
    for (std::size_t i = first + 1; i < last; ++i) {
        const float share = static_cast<float>(i - first) / (last - first);
        const float deviation = distanceOf(ramp[i], mixShades(ramp[first], ramp[last], share));
        if (deviation > largestDeviation) {
            largestDeviation = deviation;
            farthest = i;
        }
    }
    // `last` means that no shade between the ends deviates visibly. Each call ends by adding only
    // its own last stop, and the front part goes first, so the stops come in ascending order and
    // none comes twice. Splits lie strictly between the ends, so the recursion must end.
    if (farthest == last) return stops.push_back(stopAt(ramp, last));
    addStops(ramp, first, farthest, stops);
    addStops(ramp, farthest, last, stops);
}

std::optional<Gradient> readCourse(const PdfObject& coordinates, bool radial) {
    // An axis has two points; a radial course has a radius behind each of them.
    if (coordinates.arrayLength() != (radial ? 6 : 4)) return {};
    const std::optional<std::vector<double>> numbers = coordinates.asNumbers();
    if (!numbers) return {};
    const std::vector<double>& at = *numbers;
    if (!radial) return Gradient{.x0 = at[0], .y0 = at[1], .x1 = at[2], .y1 = at[3]};
    return Gradient{.radial = true, .x0 = at[0], .y0 = at[1], .r0 = at[2], .x1 = at[3], .y1 = at[4], .r1 = at[5]};
}

}  // namespace

std::unique_ptr<GrShading> GrGradientShading::create(const PdfObject& dictionary, bool radial,
                                                     const ShadingColors& colors) {
    const std::optional<Gradient> course = readCourse(dictionary.dictGet("Coords"), radial);
    if (!course) return nullptr;
    auto shading = std::make_unique<GrGradientShading>();
    Gradient& gradient = shading->gradient_ = *course;
    // An axis without a length has no direction to extend in.
    const bool canExtend = radial || gradient.x0 != gradient.x1 || gradient.y0 != gradient.y1;
    if (const PdfObject& extend = dictionary.dictGet("Extend"); canExtend && extend.arrayLength() == 2) {
        gradient.extendStart = extend.arrayElement(0).asBool();
        gradient.extendEnd = extend.arrayElement(1).asBool();
    }
    const auto [start, end] = numbersOr<2>(dictionary.dictGet("Domain"), {0, 1});
    const std::vector<Shade> ramp = colors.ramp({start, end});
    // The first stop has to be set here, as addStops leaves it out.
    gradient.stops = {stopAt(ramp, 0)};
    addStops(ramp, 0, ramp.size() - 1, gradient.stops);
    shading->middleColor_ = bgrValueOf(ramp[ramp.size() / 2]);
    return shading;
}

std::shared_ptr<const Gradient> GrGradientShading::gradient(const graphics::Matrix& matrix, double opacity) const {
    // The stored gradient stays untouched, as callers may still hold earlier results with another
    // matrix or opacity.
    auto placed = std::make_shared<Gradient>(gradient_);
    placed->matrix = {matrix.a, matrix.b, matrix.c, matrix.d, matrix.e, matrix.f};
    for (GradientStop& stop : placed->stops) stop.alpha = graphics::byteOfShare(opacity);
    return placed;
}

}  // namespace folioport::pdfreader
