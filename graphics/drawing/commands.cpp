/*
 * Turns matrices and paths into calls on a renderer, with each path sent segment by segment
 * between the begin and end of a command group.
 */
#include "graphics/drawing/commands.h"

namespace folioport::graphics {
namespace {

struct PathSender {
    IKwRenderer& renderer;

    void moveTo(Point point) { renderer.PathCommandMoveTo(point.x, point.y); }
    void lineTo(Point point) { renderer.PathCommandLineTo(point.x, point.y); }
    void curveTo(Point a, Point b, Point end) { renderer.PathCommandCurveTo(a.x, a.y, b.x, b.y, end.x, end.y); }
    void close() { renderer.PathCommandClose(); }
};

}  // namespace

Matrix transformOf(IKwRenderer& renderer) {
    Matrix m;
    renderer.GetTransform(m.a, m.b, m.c, m.d, m.e, m.f);
    return m;
}

void setTransform(IKwRenderer& renderer, const Matrix& m) { renderer.SetTransform(m.a, m.b, m.c, m.d, m.e, m.f); }

HRESULT drawPath(IKwRenderer& renderer, const Path& path, std::int32_t paint) {
    // Closes after DrawPath has run, since a local object is destroyed once the return value has
    // been made; the path is thus still open when it is painted.
    const CommandGroup group(renderer, IKwRenderer::path);
    path.visit(PathSender{renderer});
    return renderer.DrawPath(paint);
}

HRESULT clipTo(IKwRenderer& renderer, const Path& path, FillRule rule) {
    const CommandGroup group(renderer, IKwRenderer::clip);
    renderer.SetClipMode(rule == FillRule::evenOdd ? IKwRenderer::evenOdd : IKwRenderer::nonZeroWinding);
    renderer.BeginCommand(IKwRenderer::path);
    path.visit(PathSender{renderer});
    // Closed by hand, because this result is what the caller gets. The clip group around it closes
    // afterwards, in its destructor, and that result is dropped.
    return renderer.EndCommand(IKwRenderer::path);
}

void resetClip(IKwRenderer& renderer) { const CommandGroup group(renderer, IKwRenderer::resetClip); }

}  // namespace folioport::graphics
