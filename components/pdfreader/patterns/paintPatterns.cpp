/*
 * Paints with patterns and shadings by bringing each request down to filling an area. A stroke
 * becomes its outline, a stencil the path of its marked parts, and a shading on its own a
 * rectangle around the clip. The area is then filled with a gradient where the device can take
 * one, or else becomes a clip for a mesh or tiles. The helpers change clip, matrix and fill
 * freely, so their callers must hold a Restored for the state.
 */
#include "components/pdfreader/patterns/paintPatterns.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/images/GrImage.h"
#include "components/pdfreader/patterns/meshes/paintMesh.h"
#include "components/pdfreader/patterns/shadings/GrGradientShading.h"
#include "components/pdfreader/patterns/stencilArea.h"
#include "components/pdfreader/patterns/tiles/paintTiles.h"
#include "graphics/raster/shapes/Stroker.h"
#include "graphics/raster/shapes/flatten.h"

namespace folioport::pdfreader {
namespace {

/// What a pattern or a shading fills, in user space.
struct PatternArea {
    // Only a reference, so the path must outlive the area.
    const GrPath& path;
    FillRule rule;
};

/// Makes user space that of the pattern. False when nothing of the area is seen.
bool enterArea(GrState& state, const PatternArea& area, const Matrix& toDevice) {
    // Must come before the matrix changes, as the path is still in the old user space.
    state.clipTo(area.path, area.rule);
    state.ctm = toDevice;
    return !state.clip.bounds.isEmpty();
}

void fillWithShading(GrInterpreter& interpreter, const PatternArea& area, const GrShading& shading,
                     const Matrix& toDevice, std::optional<std::int32_t> background) {
    GrState& state = interpreter.state();
    OutputDev& device = interpreter.device();
    if (device.wantsOnlyPictures()) return;
    // Added ahead of the background, which is thereby kept within the shading's box too.
    if (const auto& box = shading.boundingBox())
        state.clip.addPath(GrPath::rectangle(*box), toDevice, FillRule::nonZero);
    state.fill.setColor(background.value_or(0));
    // Painted while the matrix is still that of the path; enterArea replaces it further down.
    if (background) device.fillPath(state, area.path, area.rule);

    if (!shading.needsPixels()) {
        // The opacity moves into the gradient's stops. If it stayed in the fill as well, it would
        // count twice, and 0.5 would come out as 0.25.
        const double opacity = std::exchange(state.fill.opacity, 1);
        // The cast relies on needsPixels: false must mean a GrGradientShading, and true, in the
        // other branch, a GrMeshShading. A new kind of shading has to keep to this.
        state.fill.gradient = static_cast<const GrGradientShading&>(shading).gradient(toDevice, opacity);
        device.fillPath(state, area.path, area.rule);
    } else if (enterArea(state, area, toDevice)) {
        paintMesh(interpreter, static_cast<const GrMeshShading&>(shading));
    }
}

/// In device space.
GrPath outlineOfStroke(const GrState& state, const GrPath& path) {
    constexpr double tolerance = 0.05;
    if (!graphics::boundsInPixels(path, state.ctm)) return {};
    const GrLineState& line = state.line;
    // In PDF a width of 0 asks for the thinnest line that the device can draw, so it gets a limit
    // of its own.
    graphics::LineStyle style{line.width, line.width == 0 ? 1 : graphics::thinnestStroke, line.cap, line.join,
                              line.miterLimit};
    if (line.dash) style.setDashes(line.dash->lengths, line.dash->phase);
    return graphics::Stroker().outline({path, state.ctm, style, tolerance, state.clip.bounds}, true);
}

}  // namespace

void fillWithPattern(GrInterpreter& interpreter, const GrPath& path, FillRule rule) {
    GrState& state = interpreter.state();
    const GrPattern* const pattern = state.fill.pattern;
    const Matrix toDevice = state.fill.patternToDevice;
    // A matrix without an inverse squeezes the area or the pattern to a line or a point, so there
    // is nothing to paint.
    if (!pattern || !state.ctm.inverse() || !toDevice.inverse()) return;

    const Restored saved(state);
    if (const GrShading* shading = pattern->shading()) {
        fillWithShading(interpreter, {path, rule}, *shading, toDevice, shading->background());
    } else if (enterArea(state, {path, rule}, toDevice)) {
        // A pattern that has no shading must have a tiling.
        paintTiles(interpreter, *pattern->tiling());
    }
}

void strokeWithPattern(GrInterpreter& interpreter, const GrPath& path) {
    GrState& state = interpreter.state();
    if (!state.ctm.inverse()) return;
    // The outline needs the old matrix and the stroke's line style, so it is made before both are
    // replaced. It is in device space, hence the identity for the fill. The stroke's paint then
    // stands in for the fill's, because fillWithPattern looks only there.
    const GrPath outline = outlineOfStroke(state, path);
    const Restored matrix(state.ctm, Matrix());
    const Restored paint(state.fill, state.stroke);
    fillWithPattern(interpreter, outline, FillRule::nonZero);
}

void fillStencilWithPattern(GrInterpreter& interpreter, const GrImage& stencil) {
    const std::shared_ptr<const Picture> picture = stencil.picture();
    if (!picture || picture->format != Picture::stencil) return;
    fillWithPattern(interpreter, stencilArea(*picture, interpreter.stop(), interpreter.context().work()),
                    FillRule::nonZero);
}

void paintShading(GrInterpreter& interpreter, const GrShading& shading) {
    GrState& state = interpreter.state();
    if (!state.ctm.inverse() || state.clip.bounds.isEmpty()) return;
    const Restored saved(state);
    // Here the matrix of the state is the shading's own. The area is built from the clip's bounds,
    // which are in device space, so the state gets the identity.
    const Matrix toDevice = std::exchange(state.ctm, Matrix());
    // Beyond the clip, or the area's own edge would fade the pixels that the clip touches.
    const GrPath area = GrPath::rectangle(graphics::grown(state.clip.bounds, 1));
    fillWithShading(interpreter, {area, FillRule::nonZero}, shading, toDevice, std::nullopt);
}

}  // namespace folioport::pdfreader
