/*
 * Turns a mesh into a bitmap of one box, once, so that later reads only copy. The constructor
 * fills the box with transparent pixels and hands a Painter to the mesh, whose triangles then
 * arrive in paint. There each is cut into rows, and each row is written straight into the pixels,
 * over what earlier triangles left. The mesh's order of painting thus decides which colour stays.
 */
#include "components/pdfreader/patterns/meshes/MeshPixels.h"

#include "components/pdfreader/patterns/meshes/MeshCutter.h"
#include "components/pdfreader/patterns/shadings/GrMeshShading.h"
#include "graphics/raster/Span.h"

namespace folioport::pdfreader {
namespace {

constexpr graphics::Rgba outsideOfMesh{0, 0, 0, 0};

/// The pixels from `first` up to, but without, `end`.
struct PixelRange {
    std::int32_t first, end;

    /// Those among `low` to `high` whose middles lie between two places. A middle on the border belongs to both
    /// neighbours, also after rounding errors.
    static PixelRange between(double from, double to, std::int32_t low, std::int32_t high) {
        // Widens both ends, so that rounding can't leave a middle on a shared edge to neither
        // triangle. With an edge at 10.5, the triangle ending there gets 11 as its end and the one
        // starting there gets 10 as its first, so both hold pixel 10. An end before the first is
        // possible and means an empty range.
        constexpr double slack = 1e-6;
        return {std::max(graphics::pixelAt(from + 0.5 - slack), low),
                std::min(graphics::pixelAt(to + 0.5 + slack), high)};
    }
};

/// Where the line from one corner down to another meets a height, or else its nearer end.
ShadedPoint crossingAt(double y, const ShadedPoint& upper, const ShadedPoint& lower) {
    // The slack of PixelRange lets in rows whose middle lies just above or below the edge. Without
    // the clamp, place and shade would be carried on beyond the corners.
    const double share = Interval().clamp((y - upper.point.y) / (lower.point.y - upper.point.y));
    return {{upper.point.x + (lower.point.x - upper.point.x) * share, y},
            mixShades(upper.shade, lower.shade, static_cast<float>(share))};
}

std::uint8_t byteOfLevel(float level) { return std::clamp(static_cast<int>(level + 0.5f), 0, 255); }

}  // namespace

/// Sets the pixels of triangles, row by row.
class MeshPixels::Painter final : public MeshCutter {
public:
    Painter(MeshPixels& target, std::span<const Shade> ramp, const graphics::Matrix& toPixels,
            const std::stop_token& stop, const graphics::Workload& work)
        : MeshCutter(toPixels, target.box_.area(), stop, work), target_(target) {
        // byteOfLevel gives 0 to 255, so with 256 entries paintRow can index the ramp without a
        // check of its own.
        static_assert(ShadingColors::rampLength == 256, "a byte is a place in the ramp");
        for (const Shade& shade : ramp) ramp_.push_back(graphics::Rgba::from(bgrValueOf(shade), 255));
    }

private:
    static constexpr double workOfRow = 8;

    void paint(const ShadedPoint& a, const ShadedPoint& b, const ShadedPoint& c) override {
        const ShadedPoint *top = &a, *middle = &b, *bottom = &c;
        // Three exchanges sort the corners by height, through pointers, so that no corner is
        // copied.
        if (top->point.y > middle->point.y) std::swap(top, middle);
        if (middle->point.y > bottom->point.y) std::swap(middle, bottom);
        if (top->point.y > middle->point.y) std::swap(top, middle);

        const auto rows = PixelRange::between(top->point.y, bottom->point.y, target_.box_.top, target_.box_.bottom);
        for (std::int32_t row = rows.first; row < rows.end; ++row) {
            const double y = row + 0.5;
            // The edge from top to bottom crosses all rows, so it always gives one end. The other
            // comes from one of the two shorter edges: with corners at heights 0, 4 and 10, row 3
            // (middle 3.5) uses the upper one and row 4 (middle 4.5) the lower one.
            const ShadedPoint one = crossingAt(y, *top, *bottom);
            const ShadedPoint other =
                y < middle->point.y ? crossingAt(y, *top, *middle) : crossingAt(y, *middle, *bottom);
            one.point.x < other.point.x ? paintRow(row, one, other) : paintRow(row, other, one);
        }
    }

    void paintRow(std::int32_t row, const ShadedPoint& left, const ShadedPoint& right) {
        const auto columns = PixelRange::between(left.point.x, right.point.x, target_.box_.left, target_.box_.right);
        const std::int32_t count = std::max(columns.end - columns.first, 0);
        // Counted before the return, so that slivers that hold no middle still cost something.
        spend(workOfRow + count);
        if (count == 0) return;

        const double width = right.point.x - left.point.x;
        // Colours are taken at the middles of pixels. For a row from 10.2 to 14.2 the first pixel
        // is 10, its share is 0.3 / 4 = 0.075, and each further pixel adds 0.25.
        const auto start = static_cast<float>(Interval().clamp((columns.first + 0.5 - left.point.x) / width));
        // A row no wider than a pixel holds two middles only when they lie at its ends, as from
        // 10.5 to 11.5. A step of 1 then leads from one end's shade to the other's.
        const auto step = static_cast<float>(width > 1 ? 1 / width : 1);
        const Shade from = left.shade, to = right.shade;
        graphics::Rgba* const pixels = &target_.pixels_[target_.indexOf(columns.first, row)];
        const auto levelAt = [&](std::int32_t i, std::size_t component) {
            return byteOfLevel(from[component] + (to[component] - from[component]) * (start + step * i));
        };
        if (ramp_.empty()) {
            for (std::int32_t i = 0; i < count; ++i) pixels[i] = {levelAt(i, 0), levelAt(i, 1), levelAt(i, 2)};
        } else {
            // Places in the ramp are mixed, not colours. Halfway between the places 0 and 255
            // stands entry 128, whatever the colours at the ends are.
            for (std::int32_t i = 0; i < count; ++i) pixels[i] = ramp_[levelAt(i, 0)];
        }
    }

    MeshPixels& target_;
    std::vector<graphics::Rgba> ramp_;
};

// The index of the first pixel below the box is the number of pixels in it: 40 for 10 columns and
// 4 rows. As indexOf reads box_, that field must stay declared before pixels_.
MeshPixels::MeshPixels(const GrMeshShading& mesh, const graphics::Matrix& toPixels, const graphics::PixelBox& box,
                       const std::stop_token& stop, const graphics::Workload& work)
    : box_(box), pixels_(indexOf(box.left, box.bottom), outsideOfMesh) {
    constexpr double costOfPixel = 2;  // nanoseconds
    work.count(costOfPixel * pixels_.size());
    Painter painter(*this, mesh.ramp(), toPixels, stop, work);
    mesh.cut(painter);
}

// The run may reach beyond the box on either side. With a box from 10 to 20, eight colours from x
// = 7 on get three transparent ones and then the pixels 10 to 14.
void MeshPixels::colorsAt(std::int32_t x, std::int32_t y, std::span<graphics::Rgba> colors) const {
    std::ranges::fill(colors, outsideOfMesh);
    const graphics::Span inside =
        graphics::Span{x, y, static_cast<std::int32_t>(colors.size())}.part(box_.left, box_.right);
    if (y < box_.top || y >= box_.bottom || inside.length <= 0) return;
    std::copy_n(&pixels_[indexOf(inside.x, y)], inside.length, &colors[inside.x - x]);
}

}  // namespace folioport::pdfreader
