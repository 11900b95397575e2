/*
 * Passes clip, transform, brush, pen and font on to a renderer, leaving out values that equal the
 * last ones sent. A value not sent yet is unknown and goes out at its first use, while the clip is
 * taken to be none at the start. This holds only while nobody else sets these on the same
 * renderer. Callers set the clip before the transform, since useClip may replace the latter.
 */
#include "components/pdfreader/devices/commands/TakerState.h"

#include "graphics/drawing/commands.h"

namespace folioport::pdfreader {
namespace {

// Rounds to the nearest step: an opacity of 0.5 gives 128.
std::int32_t alphaOfPaint(const GrPaint& paint) { return static_cast<std::int32_t>(paint.opacity * 255 + 0.5); }

}  // namespace

void TakerState::useClip(const std::shared_ptr<const graphics::Clip>& clip) {
    if (clip == clip_) return;
    const graphics::ClipSteps steps = graphics::clipSteps(clip_.get(), clip.get());
    // Clips only add up in the renderer, so one that doesn't continue the present one starts
    // afresh.
    if (!steps.continued) graphics::resetClip(renderer_);
    for (const graphics::Clip* node : steps.nodes) {
        // The paths of clips are places on the page, so no transform may act on them.
        useTransform({});
        graphics::clipTo(renderer_, node->path, node->rule);
    }
    // Owning the clip keeps its address from being used again, which the comparison of pointers
    // above relies on.
    clip_ = clip;
}

void TakerState::useTransform(const Matrix& matrix) {
    if (changes(transform_, matrix)) graphics::setTransform(renderer_, matrix);
}

void TakerState::useBrush(const GrPaint& paint) {
    if (changes(gradient_, paint.gradient)) {
        paint.gradient ? renderer_.SetBrushGradient(paint.gradient) : renderer_.SetBrushType(IKwRenderer::solidBrush);
    }
    if (changes(brushColor_, paint.color)) renderer_.SetBrushColor1(paint.color);
    if (changes(brushAlpha_, alphaOfPaint(paint))) renderer_.SetBrushAlpha1(*brushAlpha_);
}

void TakerState::usePen(const GrPaint& paint, const GrLineState& line, double scale) {
    // Both tables are indexed by the line's own values, so their order must follow those
    // enumerations.
    constexpr IKwRenderer::Cap caps[] = {IKwRenderer::flatCap, IKwRenderer::roundCap, IKwRenderer::squareCap};
    constexpr IKwRenderer::Join joins[] = {IKwRenderer::miterJoin, IKwRenderer::roundJoin, IKwRenderer::bevelJoin};
    if (changes(penColor_, paint.color)) renderer_.SetPenColor(*penColor_);
    if (changes(penAlpha_, alphaOfPaint(paint))) renderer_.SetPenAlpha(*penAlpha_);
    if (changes(penSize_, std::abs(line.width) * scale)) renderer_.SetPenSize(*penSize_);
    if (changes(miterLimit_, std::max(line.miterLimit, 1.0))) renderer_.SetPenMiterLimit(*miterLimit_);
    if (changes(join_, line.join)) renderer_.SetPenLineJoin(joins[line.join]);
    if (changes(cap_, line.cap)) {
        renderer_.SetPenLineStartCap(caps[line.cap]);
        renderer_.SetPenLineEndCap(caps[line.cap]);
    }
    // The scale belongs to what is remembered, as the lengths are sent scaled. A solid line uses
    // 0, so a new scale doesn't send it again.
    if (changes(dashes_, {line.dash, line.dash ? scale : 0})) useDashes(line.dash.get(), scale);
}

void TakerState::useFont(const std::string& name, std::int32_t style, double size) {
    if (changes(fontName_, name)) renderer_.SetFontName(name);
    if (changes(fontStyle_, style)) renderer_.SetFontStyle(style);
    if (changes(fontSize_, size)) renderer_.SetFontSize(size);
}

void TakerState::useDashes(const GrDash* dash, double scale) {
    // Dashes go out in points, unlike the size of the pen.
    const double toPoints = scale / graphics::millimetresPerPoint;
    renderer_.SetPenDashStyle(dash ? IKwRenderer::customDashes : IKwRenderer::solidLine);
    renderer_.SetPenDashOffset(dash ? dash->phase * toPoints : 0);
    if (!dash) return;
    std::vector<double> lengths = dash->lengths;
    // A lone length serves as dash and gap: {3} becomes {3, 3}.
    if (lengths.size() == 1) lengths.push_back(lengths.front());
    for (double& length : lengths) length *= toPoints;
    renderer_.PenDashPattern(lengths);
}

}  // namespace folioport::pdfreader
