#include "graphics/metafiles/device/Canvas.h"

#include "graphics/metafiles/records/Record.h"

namespace folioport::graphics::metafiles {
namespace {

constexpr std::size_t mostClipPoints = 5'000'000;

/// The dashes of the pen's style: for a cosmetic pen in pixels, else in logical units.
std::vector<double> dashesOf(const LogicalPen& pen) {
    const double dot = pen.isCosmetic() ? 3 : pen.width, dash = 3 * dot;
    switch (pen.line()) {
        case LogicalPen::dash: return {dash, dot};
        case LogicalPen::dot: return {dot, dot};
        case LogicalPen::dashDot: return {dash, dot, dot, dot};
        case LogicalPen::dashDotDot: return {dash, dot, dot, dot, dot, dot};
        case LogicalPen::ownDashes: return pen.dashes;
        case LogicalPen::alternate: return {1, 1};
        default: return {};
    }
}

IKwRenderer::Cap capOf(const LogicalPen& pen) {
    // The ends of a style's dashes would close its gaps.
    if (pen.isCosmetic() || (pen.line() >= LogicalPen::dash && pen.line() <= LogicalPen::dashDotDot)) {
        return IKwRenderer::flatCap;
    }
    const std::uint32_t cap = pen.style >> 8 & 0xF;
    return cap == 0 ? IKwRenderer::roundCap : cap == 1 ? IKwRenderer::squareCap : IKwRenderer::flatCap;
}

IKwRenderer::Join joinOf(const LogicalPen& pen) {
    const std::uint32_t join = pen.style >> 12 & 0xF;
    return join == 0 ? IKwRenderer::roundJoin : join == 1 ? IKwRenderer::bevelJoin : IKwRenderer::miterJoin;
}

}  // namespace

Canvas::Canvas(IKwRenderer& renderer, const Box& frame, const Box& box)
    : renderer_(renderer),
      frame_(frame),
      toPage_(Matrix::onto(frame).inverse().value_or(Matrix{}).then(Matrix::onto(box)).then(transformOf(renderer))),
      opacity_(std::clamp(renderer.BrushAlpha1(), 0, 255)),
      outsideBox_(renderer, IKwRenderer::saved) {
    clipTo(renderer_, Path::rectangle(box));
    insideBox_.emplace(renderer_, IKwRenderer::saved);
    renderer_.SetBrushType(IKwRenderer::solidBrush);
    renderer_.SetPenAlpha(opacity_);
    renderer_.SetPenDashOffset(0);
}

void Canvas::setClip(const std::shared_ptr<const Clip>& clip) {
    if (clip == clip_) return;
    const ClipSteps steps = clipSteps(clip_.get(), clip.get());
    if (!steps.continued) resetClip(renderer_);
    useCoordinates();
    for (const Clip* node : steps.nodes) {
        countClipPoints(node->path.points().size() + 1);
        clipTo(renderer_, node->path, node->rule);
    }
    clip_ = clip;
}

void Canvas::countClipPoints(std::size_t count) {
    clipPoints_ += count;
    if (clipPoints_ > mostClipPoints) throw DamagedRecord();
}

void Canvas::fill(const Path& path, std::int32_t color) {
    useCoordinates();
    useColor(color);
    drawPath(renderer_, path, IKwRenderer::fillNonZero);
}

void Canvas::paint(const Path& path, const DeviceState& state, bool withBrush, bool withPen) {
    withBrush = withBrush && state.brush.color;
    withPen = withPen && state.pen.line() != LogicalPen::none;
    if (path.isEmpty() || !(withBrush || withPen)) return;

    // A line of one pixel covers the pixels whose corners it names.
    useCoordinates(withPen && state.pen.isCosmetic() ? Matrix::translation(0.5, 0.5) : Matrix{});
    if (withBrush) useColor(*state.brush.color);
    if (withPen) usePen(state);
    const int fill = state.fillRule == FillRule::evenOdd ? IKwRenderer::fillEvenOdd : IKwRenderer::fillNonZero;
    drawPath(renderer_, path, (withBrush ? fill : 0) | (withPen ? IKwRenderer::stroke : 0));
}

void Canvas::draw(const TextLine& line, const DeviceState& state) {
    useCoordinates(line.toDevice());
    if (state.opaqueBackground) {
        useColor(state.backgroundColor);
        drawPath(renderer_, Path::rectangle(line.cell()), IKwRenderer::fillNonZero);
    }
    useColor(state.textColor);
    renderer_.SetFontName(state.font.name);
    renderer_.SetFontSize(line.size());
    renderer_.SetFontStyle((state.font.bold ? IKwRenderer::boldStyle : 0) |
                           (state.font.italic ? IKwRenderer::italicStyle : 0));
    for (const ShapedRun& run : line.runs()) renderer_.DrawGlyphs(run.view());
    if (!line.lines().isEmpty()) drawPath(renderer_, line.lines(), IKwRenderer::fillNonZero);
}

void Canvas::draw(const PlacedPicture& placed) {
    useCoordinates(placed.place);
    renderer_.SetBrushAlpha1(opacity_ * placed.alpha / 255);
    renderer_.DrawPicture(placed.picture, 0, 0, 1, 1);
}

void Canvas::useCoordinates(const Matrix& toDevice) { setTransform(renderer_, toDevice.then(toPage_)); }

void Canvas::useColor(std::int32_t color) {
    renderer_.SetBrushColor1(color);
    renderer_.SetBrushAlpha1(opacity_);
}

void Canvas::usePen(const DeviceState& state) {
    const LogicalPen& pen = state.pen;
    const Matrix mapping = state.mapping.toDevice();
    const double pixelsPerUnit = pen.isCosmetic() ? 1 : std::hypot(mapping.a, mapping.b);
    std::vector<double> dashes = dashesOf(pen);
    for (double& length : dashes) length *= pixelsPerUnit / millimetresPerPoint;

    renderer_.SetPenColor(pen.color);
    renderer_.SetPenSize(pen.isCosmetic() ? 1 : pen.width * pixelsPerUnit);
    renderer_.SetPenLineStartCap(capOf(pen));
    renderer_.SetPenLineJoin(joinOf(pen));
    renderer_.SetPenMiterLimit(state.miterLimit);
    renderer_.SetPenDashStyle(dashes.empty() ? IKwRenderer::solidLine : IKwRenderer::customDashes);
    if (!dashes.empty()) renderer_.PenDashPattern(dashes);
}

}  // namespace folioport::graphics::metafiles
