#include "graphics/drawing/recording/PageRecorder.h"

namespace folioport::graphics {

template <class... Values>
void PageRecorder::record(PagePlayer::Entry entry, const Values&... values) {
    tape_.put(entry);
    (tape_.put(values), ...);
}

template <auto command, class Value>
void PageRecorder::note(Value& recorded, const Value& value) {
    if (recorded != value) record(PagePlayer::setting<command, Value>, recorded = value);
}

Tape PageRecorder::takePage() {
    recorded_ = {};
    packer_ = {};
    face_ = {};
    tape_.shrinkToFit();
    return std::exchange(tape_, {});
}

void PageRecorder::onPath(const Path& outline, Painting painting) {
    notePlace();
    std::int32_t paint = 0;
    if (painting.fill) {
        noteBrush();
        paint = painting.fill == FillRule::evenOdd ? fillEvenOdd : fillNonZero;
    }
    if (painting.stroke) {
        notePen();
        paint |= stroke;
    }
    record(PagePlayer::path, paint, outline.steps(), outline.points());
}

void PageRecorder::onRun(const GlyphRun& run) {
    notePlace();
    noteBrush();
    noteFont();
    if (run.paint == GlyphRun::stroke || run.paint == GlyphRun::fillAndStroke) notePen();
    if (face_ != run.font) record(PagePlayer::face, face_ = run.font);
    record(PagePlayer::run, run.paint, run.embolden, run.slant, run.text);
    packer_.pack(run.glyphs, run.text, tape_);
}

void PageRecorder::onPicture(const std::shared_ptr<const Picture>& picture, const Box& box) {
    notePlace();
    noteBrush();
    record(PagePlayer::picture, picture, box);
}

void PageRecorder::onLink(const std::string& target, const Box& box, LinkFrame frame) {
    notePlace();
    if (frame != noFrame) notePen();
    record(PagePlayer::link, target, box, frame);
}

void PageRecorder::onAnchor(const std::string& name, Point place) {
    notePlace();
    record(PagePlayer::anchor, name, place);
}

void PageRecorder::onAnnotation(const std::string& xml) { record(PagePlayer::annotation, xml); }

void PageRecorder::notePlace() {
    if (recorded_.clip != state().clip) record(PagePlayer::clip, recorded_.clip = state().clip);
    if (recorded_.transform != state().transform)
        record(PagePlayer::transform, recorded_.transform = state().transform);
}

void PageRecorder::notePen() {
    const CPen& pen = state().pen;
    CPen& recorded = recorded_.pen;
    note<&IKwRenderer::SetPenColor>(recorded.color, pen.color);
    note<&IKwRenderer::SetPenAlpha>(recorded.alpha, pen.alpha);
    note<&IKwRenderer::SetPenSize>(recorded.size, pen.size);
    note<&IKwRenderer::SetPenLineStartCap>(recorded.startCap, pen.startCap);
    note<&IKwRenderer::SetPenLineJoin>(recorded.join, pen.join);
    note<&IKwRenderer::SetPenMiterLimit>(recorded.miterLimit, pen.miterLimit);
    note<&IKwRenderer::SetPenDashStyle>(recorded.dashStyle, pen.dashStyle);
    note<&IKwRenderer::PenDashPattern>(recorded.dashPattern, pen.dashPattern);
    note<&IKwRenderer::SetPenDashOffset>(recorded.dashOffset, pen.dashOffset);
}

void PageRecorder::noteBrush() {
    const CBrush& brush = state().brush;
    CBrush& recorded = recorded_.brush;
    note<&IKwRenderer::SetBrushColor1>(recorded.color1, brush.color1);
    note<&IKwRenderer::SetBrushAlpha1>(recorded.alpha1, brush.alpha1);
    if (brush.gradient()) {
        note<&IKwRenderer::SetBrushGradient>(recorded.lastGradient, brush.lastGradient);
    } else if (std::exchange(recorded.lastGradient, nullptr)) {
        record(PagePlayer::setting<&IKwRenderer::SetBrushType, Brush>, solidBrush);
    }
}

void PageRecorder::noteFont() {
    const CFont& font = state().font;
    note<&IKwRenderer::SetFontName>(recorded_.font.name, font.name);
    note<&IKwRenderer::SetFontSize>(recorded_.font.size, font.size);
    note<&IKwRenderer::SetFontStyle>(recorded_.font.style, font.style);
}

}  // namespace folioport::graphics
