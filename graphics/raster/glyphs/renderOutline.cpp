/*
 * Draws a path into a bitmap of just the size it needs, with FreeType's rasteriser. The path is
 * converted to FreeType's units, emboldened if asked, and measured; then it is shifted to the
 * bitmap's corner and painted. The FT_Outline is a view of the converter's vectors, so emboldening
 * and shifting change those points in place, and the converter must outlive it.
 */
#include "graphics/raster/glyphs/renderOutline.h"

#include <limits>

#include "graphics/fonts/faces/freeType.h"
#include "interfaces/drawing/GlyphRun.h"

#include FT_OUTLINE_H

namespace folioport::graphics {
namespace {

constexpr int freeTypeUnitsPerPixel = 64;
// How far from its origin a glyph with an image may reach, in pixels; within this no number overflows.
constexpr double farthestGlyphReach = 8 * GlyphCache::largestImage;

// A path in FreeType's form, with y growing upwards.
class FreeTypeOutline {
public:
    // Point (2.5, 3) in pixels becomes (160, -192): 64 units to a pixel, and y turned upwards.
    FreeTypeOutline(const Path& path, const Matrix& toPixels)
        : matrix_(toPixels.then(Matrix::scaling(freeTypeUnitsPerPixel, -freeTypeUnitsPerPixel))) {
        points_.reserve(path.points().size());
        tags_.reserve(path.points().size());
        path.visit(*this);
    }

    void moveTo(Point point) { add(point, FT_CURVE_TAG_ON); }
    void lineTo(Point point) { add(point, FT_CURVE_TAG_ON); }
    void curveTo(Point control1, Point control2, Point end) {
        add(control1, FT_CURVE_TAG_CUBIC);
        add(control2, FT_CURVE_TAG_CUBIC);
        add(end, FT_CURVE_TAG_ON);
    }
    // FreeType wants the index of a figure's last point, so a first figure of three points ends at
    // 2.
    void close() { figureEnds_.push_back(points_.size() - 1); }

    FT_Outline view() {
        return {static_cast<Count>(figureEnds_.size()), static_cast<Count>(points_.size()), points_.data(),
                tags_.data(), figureEnds_.data()};
    }

private:
    using Count = decltype(FT_Outline::n_points);

    void add(Point point, int tag) {
        point = matrix_(point);
        points_.push_back({std::lrint(point.x), std::lrint(point.y)});
        tags_.push_back(tag);
    }

    Matrix matrix_;
    std::vector<FT_Vector> points_;
    std::vector<std::remove_pointer_t<decltype(FT_Outline::tags)>> tags_;
    std::vector<Count> figureEnds_;
};

bool isWithinReach(const Path& outline, const Matrix& matrix) {
    const Box box = matrix.around(outline.bounds());
    return outline.points().size() <= FT_OUTLINE_POINTS_MAX && matrix.scale() < farthestGlyphReach &&
           std::abs(box.x) + std::abs(box.y) + box.width + box.height < farthestGlyphReach;
}

// FreeType widens to the right and to the top, a stroke to all sides.
void emboldenOutline(FT_Outline& outline, double em) {
    const FT_Pos strength = std::lrint(em * GlyphRun::emboldening * freeTypeUnitsPerPixel);
    FT_Outline_Embolden(&outline, strength);
    // A strength of 10 units moves the outline back by 5, so that half of the growth falls on
    // either side.
    FT_Outline_Translate(&outline, -strength / 2, -strength / 2);
}

SGlyphImage imageAround(const FT_Outline& outline, bool antialiased) {
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    const auto below = [](FT_Pos units) { return static_cast<int>(std::floor(double(units) / freeTypeUnitsPerPixel)); };
    // Edges round outwards: xMin -70 and xMax 130 give left -2 and right 3, so the image is 5 wide
    // with x = 2.
    const int left = below(box.xMin), bottom = below(box.yMin), right = -below(-box.xMax), top = -below(-box.yMax);
    return {-left, top, right - left, top - bottom, antialiased};
}

}  // namespace

std::optional<SGlyphImage> renderOutline(const Path& path, const GlyphLook& look, std::vector<std::uint8_t>& pixels) {
    // A FreeType library must not be used by two threads at once, so each thread has its own.
    static thread_local const FreeTypeLibrary library = startFreeType();
    // An empty path has an image of no size; nullopt would instead tell the caller to fill it as a
    // path.
    if (path.isEmpty()) return SGlyphImage{.antialiased = look.antialiased};
    // This must come before the conversion, where huge coordinates or too many points would not
    // fit FreeType's numbers.
    if (!isWithinReach(path, look.matrix)) return std::nullopt;

    FreeTypeOutline converted(path, look.matrix);
    FT_Outline outline = converted.view();
    if (look.embolden) emboldenOutline(outline, look.matrix.scale());
    SGlyphImage image = imageAround(outline, look.antialiased);
    if (std::max(image.w, image.h) > GlyphCache::largestImage) return std::nullopt;

    pixels.assign(image.rowSize() * image.h, 0);
    image.data = pixels.data();
    const FT_Bitmap bitmap{.rows = static_cast<unsigned>(image.h),
                           .width = static_cast<unsigned>(image.w),
                           .pitch = static_cast<int>(image.rowSize()),
                           .buffer = pixels.data(),
                           .pixel_mode = look.antialiased ? FT_PIXEL_MODE_GRAY : FT_PIXEL_MODE_MONO};
    // Brings the lower left corner to (0, 0): with h = 7 and y = 5 the bottom lies at -2, so the
    // outline moves up by 2 pixels, or 128 units.
    FT_Outline_Translate(&outline, image.x * freeTypeUnitsPerPixel, (image.h - image.y) * freeTypeUnitsPerPixel);
    if (FT_Outline_Get_Bitmap(library.get(), &outline, &bitmap) != 0) return std::nullopt;
    return image;
}

}  // namespace folioport::graphics
