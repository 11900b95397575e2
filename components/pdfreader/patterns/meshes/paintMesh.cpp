/*
 * Paints a mesh in one of two ways, depending on whether the device can tell its pixels. If it
 * can, the mesh is rendered to bitmaps, band by band, and these are filled through the clip. If
 * not, PiecePainter splits the triangles until each piece is nearly of one colour, and fills the
 * pieces as paths. Both take the matrix of the state as the way from the shading to the device.
 */
#include "components/pdfreader/patterns/meshes/paintMesh.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/patterns/meshes/MeshCutter.h"
#include "components/pdfreader/patterns/meshes/MeshPixels.h"

namespace folioport::pdfreader {
namespace {

/// Fills triangles in pieces of one colour each, for a device without pixels. User space is that of the device.
class PiecePainter final : public MeshCutter {
public:
    PiecePainter(GrInterpreter& interpreter, std::span<const Shade> ramp, const Matrix& toDevice)
        : MeshCutter(toDevice, interpreter.state().clip.bounds, interpreter.stop(), interpreter.context().work()),
          interpreter_(interpreter),
          ramp_(ramp) {}

private:
    // Each split makes four pieces, so one triangle becomes at most 4^6 = 4096.
    static constexpr int deepestSplit = 6;
    static constexpr double workOfPiece = 1000;

    void paint(const ShadedPoint& a, const ShadedPoint& b, const ShadedPoint& c) override { split(a, b, c, 0); }

    // Splits at the middles of the sides, which halves the differences between the corners'
    // shades. A largest difference of 16 is down to 1 after four splits, so such a triangle ends
    // as up to 256 pieces.
    void split(const ShadedPoint& a, const ShadedPoint& b, const ShadedPoint& c, int depth) {
        const Box box = boundsOf(std::array{a.point, b.point, c.point});
        // What lies out of view is dropped here with all the pieces it would have been split into.
        if (!sees(box)) return;
        const bool isFlat =
            std::max({distanceOf(a.shade, b.shade), distanceOf(b.shade, c.shade), distanceOf(c.shade, a.shade)}) <= 1;
        // Besides flat pieces, those smaller than one unit of the device in both directions are
        // filled as they are, since more splits would hardly show.
        if (isFlat || depth == deepestSplit || std::max(box.width, box.height) < 1) return fillPiece(a, b, c);

        const auto middle = [](const ShadedPoint& one, const ShadedPoint& other) {
            return ShadedPoint{(one.point + other.point) * 0.5, mixShades(one.shade, other.shade, 0.5f)};
        };
        const ShadedPoint ab = middle(a, b), bc = middle(b, c), ca = middle(c, a);
        split(a, ab, ca, depth + 1);
        split(ab, b, bc, depth + 1);
        split(ab, bc, ca, depth + 1);
        split(ca, bc, c, depth + 1);
    }

    void fillPiece(const ShadedPoint& a, const ShadedPoint& b, const ShadedPoint& c) {
        spend(workOfPiece);
        interpreter_.countWork(1);
        piece_.clear();
        for (const Point corner : {a.point, b.point, c.point}) piece_.lineTo(corner);
        piece_.close();
        // Weighs the three corners equally: for 0, 30 and 60, the first mix gives 15, and a third
        // of the way from there to 60 is 30. With a ramp this is the mean place, so the look-up
        // must come after it.
        const Shade mean = mixShades(mixShades(a.shade, b.shade, 0.5f), c.shade, 1.f / 3);
        interpreter_.state().fill.setColor(bgrValueOf(throughRamp(mean, ramp_)));
        interpreter_.device().fillPath(interpreter_.state(), piece_, FillRule::nonZero);
    }

    GrInterpreter& interpreter_;
    std::span<const Shade> ramp_;
    GrPath piece_;
};

/// In bands, so that a very large page needs no second bitmap of its size.
void paintMeshPixels(GrInterpreter& interpreter, const GrMeshShading& mesh, const Matrix& deviceToPixels) {
    using graphics::PixelBox;
    constexpr std::int32_t pixelsOfBand = 8'000'000;
    const GrState& state = interpreter.state();
    const Matrix toPixels = state.ctm.then(deviceToPixels);
    // Only pixels that both the clip and the mesh can reach are rendered. The clip is already in
    // device space, while the mesh's bounds still need the state's matrix.
    const PixelBox box = PixelBox::coveredBy(deviceToPixels.around(state.clip.bounds))
                             .intersection(PixelBox::touchedBy(toPixels.around(mesh.bounds())));
    if (box.isEmpty()) return;
    // The 1 guarantees progress even if a row is longer than a band. At a width of 4000 a band has
    // 2001 rows, so 5000 rows take three bands.
    const std::int32_t rows = 1 + pixelsOfBand / box.width();
    for (std::int32_t top = box.top; top < box.bottom; top += rows) {
        const PixelBox band{box.left, top, box.right, std::min(top + rows, box.bottom)};
        // The mesh is cut anew for each band, which costs time but keeps just one band's bitmap in
        // memory.
        interpreter.device().fillPixels(
            state, band, MeshPixels(mesh, toPixels, band, interpreter.stop(), interpreter.context().work()));
    }
}

}  // namespace

void paintMesh(GrInterpreter& interpreter, const GrMeshShading& mesh) {
    if (const auto toPixels = interpreter.device().toPixels()) return paintMeshPixels(interpreter, mesh, *toPixels);
    // The cutter takes over the matrix and the state gets the identity, because the corners that
    // reach fillPiece are already in device space. Left in place, the matrix would be applied to
    // them twice.
    PiecePainter painter(interpreter, mesh.ramp(), std::exchange(interpreter.state().ctm, Matrix()));
    mesh.cut(painter);
}

}  // namespace folioport::pdfreader
