/*
 * Sets up the graphics state of a page and carries out the changes to it that take more than an
 * assignment. The constructor settles the matrix first, then the page size, then the clip, as each
 * is derived from the one before. Later matrices go in front of `ctm`. Clip paths are placed in
 * device space as they arrive, so a later change of `ctm` doesn't move them.
 */
#include "components/pdfreader/content/GrState.h"

#include <algorithm>

#include "components/pdfreader/objects/PdfArray.h"
#include "graphics/raster/PixelBox.h"

namespace folioport::pdfreader {
namespace {

constexpr double largestMatrixElement = 1e10;
constexpr std::size_t mostDashLengths = 20;

/// From a page's box to a sheet whose y grows upwards.
Matrix turnedOntoSheet(const Box& box, int rotation) {
    // For a box from (0, 0) to (600, 800), 90 sends the corner (0, 0) to (0, 600) and (600, 800)
    // to (800, 0), so the sheet is 800 wide and 600 high and starts at the origin.
    switch (rotation) {
        case 90: return {0, -1, 1, 0, -box.y, box.right()};
        case 180: return {-1, 0, 0, -1, box.right(), box.bottom()};
        case 270: return {0, 1, -1, 0, box.bottom(), -box.x};
        default: return Matrix::translation(-box.x, -box.y);
    }
}

Box boundsOfClip(const GrPath& path) {
    if (path.isEmpty() || !path.isFinite()) return {};
    Point least = path.points().front(), most = least;
    for (const Point point : path.points()) {
        least = {std::min(least.x, point.x), std::min(least.y, point.y)};
        most = {std::max(most.x, point.x), std::max(most.y, point.y)};
    }
    return graphics::boundedBox(least, most);
}

bool covers(const Box& outer, const Box& inner) {
    return outer.x <= inner.x && outer.y <= inner.y && outer.right() >= inner.right() &&
           outer.bottom() >= inner.bottom();
}

std::optional<graphics::SBlendMode> blendModeNamed(std::string_view name) {
    constexpr std::string_view names[] = {
        "Normal",    "Multiply",  "Screen",     "Overlay",   "Darken", "Lighten",    "ColorDodge", "ColorBurn",
        "HardLight", "SoftLight", "Difference", "Exclusion", "Hue",    "Saturation", "Color",      "Luminosity"};
    const auto* found = std::ranges::find(names, name == "Compatible" ? "Normal" : name);
    if (found == std::end(names)) return std::nullopt;
    // The index is taken as the value, so the names must stand in the order of the enumeration.
    return static_cast<graphics::SBlendMode>(found - names);
}

}  // namespace

std::shared_ptr<const GrDash> GrDash::create(std::vector<double> lengths, double phase) {
    lengths.resize(std::min(lengths.size(), mostDashLengths));
    for (double& length : lengths) length = std::max(length, 0.0);
    // Dashes without any length would never advance along a line, so such a list, like an empty
    // one, means a solid line.
    if (std::ranges::none_of(lengths, [](double length) { return length > 0; })) return nullptr;
    return std::make_shared<const GrDash>(std::move(lengths), phase);
}

void GrClipRegion::addPath(const GrPath& path, const Matrix& matrix, FillRule rule) {
    const std::size_t depth = paths ? paths->depth + 1 : 1;
    if (depth > graphics::Clip::maximumDepth) return;
    GrPath placed;
    placed.append(path, matrix);
    const Box box = boundsOfClip(placed);
    // A rectangle around all that is still visible takes nothing away, so the chain of paths
    // needn't grow.
    if (covers(box, bounds) && placed.asRectangle()) return;
    bounds = bounds.intersection(box);
    if (bounds.isEmpty()) placed.clear();
    paths = std::make_shared<const graphics::Clip>(paths, std::move(placed), rule, depth);
}

GrState::GrState(double horizDpi, double vertDpi, const Box& pageBox, int rotation, bool yAxisDown)
    : horizDpi(horizDpi), vertDpi(vertDpi) {
    ctm = turnedOntoSheet(pageBox, rotation)
              .then(Matrix::scaling(horizDpi / graphics::pointsPerInch, vertDpi / graphics::pointsPerInch));
    const Box sheet = ctm.around(pageBox);
    pageSize = {sheet.width, sheet.height};
    // The flip needs the finished height: on a sheet 800 high, y = 0 becomes 800 and y = 800
    // becomes 0.
    if (yAxisDown) ctm = ctm.then({1, 0, 0, -1, 0, pageSize.y});
    clip.bounds = {0, 0, pageSize.x, pageSize.y};
}

void GrState::multiplyMatrix(const Matrix& matrix) {
    ctm = matrix.then(ctm);
    // Keeps a long row of enlarging matrices from ending in infinity.
    for (double* element : {&ctm.a, &ctm.b, &ctm.c, &ctm.d, &ctm.e, &ctm.f}) {
        *element = std::clamp(*element, -largestMatrixElement, largestMatrixElement);
    }
}

std::optional<Box> GrState::clipBoundsInUserSpace() const {
    const std::optional<Matrix> toUser = ctm.inverse();
    return toUser ? std::optional(toUser->around(clip.bounds)) : std::nullopt;
}

void GrState::isolate() {
    clip.paths = nullptr;
    softMask = nullptr;
    blendMode = graphics::BlendNormal;
    fill.opacity = stroke.opacity = 1;
}

std::optional<graphics::SBlendMode> GrState::blendModeFromObject(const PdfObject& object) {
    if (!object.isArray()) return blendModeNamed(object.asName());
    for (const PdfObject& element : object.asArray().elements()) {
        if (!element.isName()) return std::nullopt;
        if (const auto mode = blendModeNamed(element.asName())) return mode;
    }
    // An array that is empty or has only unknown names counts as normal, whereas a single unknown
    // name gives nothing.
    return graphics::BlendNormal;
}

}  // namespace folioport::pdfreader
