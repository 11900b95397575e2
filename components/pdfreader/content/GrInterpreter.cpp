#include "components/pdfreader/content/GrInterpreter.h"

#include <algorithm>
#include <utility>

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/content/operators/ContentRun.h"
#include "components/pdfreader/patterns/paintPatterns.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t mostRunningText = 512 << 20;
constexpr std::int64_t workOfRun = 20;
constexpr std::int64_t workOfPaintedPath = 4;
/// An outline of text has points that no operator has counted.
constexpr std::int64_t pointsOfWorkUnit = 16;
/// A stream may be long and hold few operators.
constexpr std::int64_t bytesOfWorkUnit = 64;

bool isFlatRectangle(const GrPath& path) {
    const std::optional<Box> rectangle = path.asRectangle();
    return rectangle && rectangle->isEmpty();
}

}  // namespace

GrInterpreter::GrInterpreter(OutputDev& device, DrawingContext& context, const PdfObject& resources, GrState state,
                             std::stop_token stop)
    : device_(device),
      context_(context),
      work_(context.work()),
      pageResources_(resources),
      state_(std::move(state)),
      defaultSpaceMatrix_(state_.ctm),
      stop_(std::move(stop)),
      remainingText_(mostRunningText),
      looksForSnapshots_(device.snapshots() != OutputDev::Snapshots::none) {}

void GrInterpreter::run(const PdfObject& contents) {
    const Restored saved(state_);
    Content content = Content::decode(contents, remainingText_, stop_);
    runContent(content, false);
}

bool GrInterpreter::canRun(const PdfObject& stream) const {
    return stream.isStream() && running_.size() < deepestRun && std::ranges::count(running_, stream.identity()) == 0;
}

void GrInterpreter::runForm(const PdfObject& form) {
    const Restored defaultSpace(defaultSpaceMatrix_, state_.ctm);
    runStream(form, form.dictGet("Resources"), false);
}

void GrInterpreter::runGlyph(const PdfObject& procedure, const PdfObject& resources) {
    runStream(procedure, resources, true);
}

void GrInterpreter::paintPath(const GrPath& path, std::optional<FillRule> fill, bool stroke) {
    const FillRule rule = fill.value_or(FillRule::nonZero);
    const bool fills = fill && !state_.fill.marksNothing(), strokes = stroke && !state_.stroke.marksNothing();
    if (!fills && !strokes) return;
    countWork(workOfPaintedPath + std::ssize(path.points()) / pointsOfWorkUnit);
    const bool patternFills = state_.fill.isPattern(), patternStrokes = state_.stroke.isPattern();
    const auto reach = [&] { return strokes ? state_.clip.bounds : state_.ctm.around(path.bounds()); };
    paint(needsPixels(fills, strokes), reach, [&] {
        if (!device_.wantsNonTextContent()) return;
        if (fills && strokes && !patternFills && !patternStrokes) return device_.fillAndStrokePath(state_, path, rule);
        if (fills && !strokes && !patternFills && isFlatRectangle(path)) return fillFlatRectangle(path);
        if (fills) patternFills ? fillWithPattern(*this, path, rule) : device_.fillPath(state_, path, rule);
        if (strokes) patternStrokes ? strokeWithPattern(*this, path) : device_.strokePath(state_, path);
    });
}

// A fill marks every pixel that it touches, also without an area.
void GrInterpreter::fillFlatRectangle(const GrPath& rectangle) {
    const Restored saved(state_);
    state_.stroke = state_.fill;
    state_.line = {.width = 0};
    device_.strokePath(state_, rectangle);
}

bool GrInterpreter::needsPixels(bool fills, bool strokes) const {
    return (fills && needsPixelsFor(state_.fill)) ||
           (strokes && (state_.stroke.isPattern() || needsPixelsFor(state_.stroke)));
}

bool GrInterpreter::needsPixelsFor(const GrPaint& paint) const {
    if (state_.softMask || (paint.pattern && paint.pattern->needsPixels())) return true;
    const bool isBlack = paint.color == 0 && !paint.pattern;
    const bool darkens = state_.blendMode == graphics::BlendMultiply || state_.blendMode == graphics::BlendDarken;
    return state_.blendMode != graphics::BlendNormal && !(isBlack && darkens);
}

void GrInterpreter::finish() {
    countWork(0);  // a picture that was given up as damaged may have been too much
    if (inSnapshot_) switchSnapshot();
}

void GrInterpreter::runStream(const PdfObject& stream, const PdfObject& resources, bool isGlyph) {
    if (!canRun(stream)) return;
    const std::shared_ptr<Content> content = context_.contents().contentOf(stream, remainingText_, stop_);
    const GrResources level(resources, resources_);
    const Restored innermost(resources_, &level);
    running_.push_back(stream.identity());
    runContent(*content, isGlyph);
    running_.pop_back();
    doings_.runsWithForeignResources += level.hasInherited();
}

void GrInterpreter::runContent(Content& content, bool isGlyph) {
    if (content.text.size() > remainingText_) work_.refuse();
    const Restored remaining(remainingText_, remainingText_ - content.text.size());
    countWork(workOfRun + std::ssize(content.text) / bytesOfWorkUnit);
    ContentRun(*this, content, isGlyph).interpretTokens();
}

void GrInterpreter::switchSnapshot() {
    inSnapshot_ = !inSnapshot_;
    inSnapshot_ ? device_.beginSnapshot() : device_.endSnapshot(std::exchange(paintingsOfSnapshot_, 0));
}

void GrInterpreter::throwCancelled() { throw Cancelled(); }

}  // namespace folioport::pdfreader
