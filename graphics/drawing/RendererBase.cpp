/*
 * Reduces drawing commands to a few hooks and turns what they throw into codes. Path commands
 * gather figures in one current path, which DrawPath paints, or which becomes a clip when its path
 * group ends inside a clip group. The stack of open groups decides whether a path or a text is
 * painted, clips or is an annotation. Outlines of clipping text are gathered apart and join the
 * clip when the next element begins. Fills that the taker can't do itself, textures and some
 * gradients, become pictures or nested commands under a temporary clip.
 */
#include "graphics/drawing/RendererBase.h"

#include "graphics/drawing/BoxedText.h"
#include "graphics/drawing/commands.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/drawing/runOutline.h"
#include "graphics/metafiles/playMetafile.h"
#include "graphics/pictures/readPictureFile.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {
namespace {

// The stroke bit is taken off first, so that the rest can be matched as a whole: fillEvenOdd with
// stroke gives an even-odd fill and a stroke. A type of 0, with or without the bit, is a stroke
// alone. An unknown type has no answer.
std::optional<Painting> paintingOf(std::int32_t type) {
    const bool stroke = type & IKwRenderer::stroke;
    switch (type & ~IKwRenderer::stroke) {
        case 0: return Painting{std::nullopt, true};
        case IKwRenderer::fillNonZero: return Painting{FillRule::nonZero, stroke};
        case IKwRenderer::fillEvenOdd: return Painting{FillRule::evenOdd, stroke};
        default: return std::nullopt;
    }
}

void requireSoundRun(const GlyphRun& run) {
    if (!run.font && run.paint != GlyphRun::invisible) throw Failure(E_INVALIDARG, "a run of glyphs has no font");
    for (const Glyph& glyph : run.glyphs) {
        // In a text of size 5 a glyph with start 3 and length 2 passes, since 5 isn't more than 5;
        // with length 3 it is refused. The sum is made as size_t, so it isn't cut to a narrower
        // type before the comparison.
        if (std::size_t(glyph.textStart) + glyph.textLength > run.text.size()) {
            throw Failure(E_INVALIDARG, "the characters of a glyph lie outside of its text");
        }
    }
}

// One sum tests all four numbers: an infinity or NaN in any of them leaves the sum infinite or
// NaN.
bool hasPlace(const Glyph& glyph) { return std::isfinite(glyph.x + glyph.y + glyph.advance + glyph.stretch); }

/// Where the run has others too, the answer's glyphs lie in `spare`.
GlyphRun withPlacedGlyphs(GlyphRun run, std::vector<Glyph>& spare) {
    if (std::ranges::all_of(run.glyphs, hasPlace)) return run;
    std::ranges::copy_if(run.glyphs, std::back_inserter(spare), hasPlace);
    run.glyphs = spare;
    return run;
}

// Nanoseconds.
constexpr double costOfClipPoint = 20;
constexpr double costOfGradientPixel = 15;

}  // namespace

// Pages and failures

HRESULT RendererBase::NewPage() {
    // This drops the stop token and the workload too, so both must be given again after a new
    // page. The size is set before the hook runs, so that the hook already reads A4 from Width and
    // Height.
    resetState();
    clips_.forget();
    width_ = a4.x;
    height_ = a4.y;
    return answer([&] { onNewPage(); });
}

// The page size, the last error and the last picture file outlive a reset.
void RendererBase::resetState(std::stop_token stop) {
    stop_ = std::move(stop);
    work_ = {};
    state_ = {};
    commandParams_ = {};
    groups_.clear();
    savedStates_.clear();
    textClip_.reset();
    path_.clear();
    newFigure_ = false;
    ranOutOfMemory_ = false;
}

HRESULT RendererBase::setPageSize(double width, double height) {
    return answer([&] {
        // The comparisons stand inside a negation so that NaN, for which each of them is false, is
        // refused as well.
        if (!(width > 0 && height > 0 && std::isfinite(width + height)))
            throw Failure(E_INVALIDARG, "a page has no size");
        // The hook comes before the fields: when it throws, the page keeps its old size.
        onPageSize(width, height);
        width_ = width;
        height_ = height;
    });
}

// Called from the catch blocks of answer, while the exception is still the current one. The lock
// is there because hooks may fail on several threads.
HRESULT RendererBase::keepFailure() const {
    const Failure failure = currentFailure();
    std::lock_guard lock(errorMutex_);
    lastError_ = failure.text();
    return failure.code();
}

std::string RendererBase::LastError() const {
    std::lock_guard lock(errorMutex_);
    return lastError_;
}

void RendererBase::beginElement(bool isFinite) {
    // The gathered text must clip this element already, so it settles before anything is drawn. It
    // settles even when the element is then refused.
    settleTextClip();
    if (!isFinite || !state_.transform.isFinite()) throw Failure(E_INVALIDARG, "a coordinate is no number");
}

// Groups and clips

HRESULT RendererBase::BeginCommand(std::uint32_t type) {
    groups_.push_back({type});
    if (type == path) {
        path_.clear();
    } else if (type == resetClip) {
        textClip_.reset();
        // Inside a saved group the clip goes back to what it was when that group began, not to
        // none.
        state_.clip = savedStates_.empty() ? nullptr : savedStates_.back().clip;
    } else if (type == saved) {
        // Text gathered before the group belongs to the outer state, so it has to be in the clip
        // before that state is copied. The copy is pushed even if this fails, since the end of the
        // group pops one.
        const HRESULT code = answer([&] { settleTextClip(); });
        savedStates_.push_back(state_);
        return code;
    }
    return S_OK;
}

HRESULT RendererBase::EndCommand(std::uint32_t type) {
    // Groups end strictly from the inside out; a wrong type changes nothing.
    if (groups_.empty() || groups_.back().type != type) return errorCommandNotOpen;
    // Asked before the pop, because the mode belongs to the group that ends.
    if (ClipMode() == textClip) clippingText();  // also a text without any outline clips
    groups_.pop_back();
    if (type == saved) {
        // What is still gathered here came from inside the group, and goes with the group's clip.
        textClip_.reset();
        state_ = std::move(savedStates_.back());
        savedStates_.pop_back();
    } else if (type == path && !groups_.empty() && groups_.back().type == clip) {
        return answer([&] {
            // In this mode the path joins the gathered text as one area; clipping at once would
            // leave just what both cover.
            if (ClipMode() == textClip) return clippingText().append(path_, state_.transform);
            settleTextClip();
            clipTo(path_, state_.transform, ClipMode() == evenOdd ? FillRule::evenOdd : FillRule::nonZero);
        });
    }
    return S_OK;
}

std::int32_t RendererBase::ClipMode() const { return groups_.empty() ? nonZeroWinding : groups_.back().clipMode; }

HRESULT RendererBase::SetClipMode(std::int32_t mode) {
    // A mode given while another group is innermost is ignored, and still answered with S_OK.
    if (!groups_.empty() && groups_.back().type == clip) groups_.back().clipMode = mode;
    return S_OK;
}

// Searches from the innermost group outwards. With a clip, a path and a text open in that order,
// the answer is clip.
std::uint32_t RendererBase::enclosingGroup() const {
    const auto group = std::find_if(groups_.rbegin(), groups_.rend(),
                                    [](const Group& open) { return open.type != path && open.type != text; });
    return group == groups_.rend() ? 0 : group->type;
}

void RendererBase::clipTo(const Path& area, const Matrix& toPage, FillRule rule) {
    // Counted before the points are copied, so that an area that is too much is refused before the
    // work on it.
    work_.countEach(area.points().size(), costOfClipPoint);
    Path onPage;
    onPage.append(area, toPage);
    // Checked after the transform, since finite points can overflow under a large matrix.
    if (!onPage.isFinite()) throw Failure(E_INVALIDARG, "a coordinate of a clip is no number");
    state_.clip = clips_.intersect(state_.clip, std::move(onPage), rule);
}

Path& RendererBase::clippingText() { return textClip_ ? *textClip_ : textClip_.emplace(); }

void RendererBase::settleTextClip() {
    // The exchange empties the member before the clip is made, so a failure isn't met again by the
    // next element. The matrix is the identity because the points are in page coordinates already.
    if (textClip_) clipTo(*std::exchange(textClip_, std::nullopt), {}, FillRule::nonZero);
}

// Paths

Path& RendererBase::figure() {
    // Any command that adds points passes here and uses up a pending new figure. A single line
    // thus goes on from the current point even after PathCommandStart; only lists and arcs heed
    // the flag.
    newFigure_ = false;
    return path_;
}

HRESULT RendererBase::PathCommandMoveTo(double x, double y) {
    figure().moveTo({x, y});
    return S_OK;
}

HRESULT RendererBase::PathCommandLineTo(double x, double y) {
    figure().lineTo({x, y});
    return S_OK;
}

HRESULT RendererBase::PathCommandCurveTo(double x1, double y1, double x2, double y2, double x3, double y3) {
    figure().curveTo({x1, y1}, {x2, y2}, {x3, y3});
    return S_OK;
}

HRESULT RendererBase::PathCommandLinesTo(std::span<const double> points) {
    // Six numbers, 0 0 10 0 10 10, give lines to (10, 0) and (10, 10) after the first point. A
    // single number left at the end is ignored.
    for (auto p = afterFirstPoint(points); p.size() >= 2; p = p.subspan(2)) PathCommandLineTo(p[0], p[1]);
    return S_OK;
}

HRESULT RendererBase::PathCommandCurvesTo(std::span<const double> points) {
    // One curve takes eight numbers: two for the first point and six for the curve.
    for (auto p = afterFirstPoint(points); p.size() >= 6; p = p.subspan(6)) {
        PathCommandCurveTo(p[0], p[1], p[2], p[3], p[4], p[5]);
    }
    return S_OK;
}

std::span<const double> RendererBase::afterFirstPoint(std::span<const double> points) {
    if (points.size() < 2) return {};
    if (newFigure_ || path_.isEmpty()) PathCommandMoveTo(points[0], points[1]);
    return points.subspan(2);
}

HRESULT RendererBase::PathCommandArcTo(double x, double y, double width, double height, double startAngle,
                                       double sweepAngle) {
    // An arc for a new figure is built in a path of its own, where it begins with a move instead
    // of a line from the current point. Otherwise this path stays empty, and appending it adds
    // nothing.
    Path ownFigure;
    (newFigure_ ? ownFigure : path_).arcTo({x, y, width, height}, startAngle, sweepAngle);
    figure().append(ownFigure);
    return S_OK;
}

HRESULT RendererBase::PathCommandClose() {
    path_.close();
    return PathCommandStart();
}

HRESULT RendererBase::PathCommandStart() {
    newFigure_ = true;
    return S_OK;
}

HRESULT RendererBase::PathCommandGetCurrentPoint(double& x, double& y) {
    // Without a current point the answer is the origin, not a failure.
    const Point point = path_.currentPoint().value_or(Point{});
    x = point.x;
    y = point.y;
    return S_OK;
}

HRESULT RendererBase::DrawPath(std::int32_t type) {
    // The path isn't cleared here: inside a clip group the end of the path group still needs it.
    if ((!groups_.empty() && groups_.back().type == strokedText) || enclosingGroup() == clip) return S_OK;
    const std::optional<Painting> painting = paintingOf(type);
    const HRESULT code = answer([&] {
        beginElement(path_.isFinite());
        // An unknown type is painted as a stroke, and the command then answers errorDrawPathType
        // unless painting failed with a code of its own.
        if (!path_.isEmpty()) paintPath(painting.value_or(Painting{std::nullopt, true}));
    });
    // Also after a failure, so that the next path doesn't begin with the figures of this one.
    figure().clear();
    return code == S_OK && !painting ? errorDrawPathType : code;
}

void RendererBase::paintPath(Painting painting) {
    if (!painting.fill || (state_.brush.type != textureBrush && !needsGradientPicture()))
        return onPath(path_, painting);

    const Path outline = std::move(path_);  // a metafile as the texture draws paths of its own
    if (needsGradientPicture()) {
        // The exchange takes the fill out of the painting, so that at most the stroke is left for
        // the hook below.
        fillWithGradientPicture(outline, *std::exchange(painting.fill, std::nullopt));
    } else if (fillWithTexture(outline, *painting.fill)) {
        // When the file gives no picture the fill stays, and goes to the hook with the outline.
        painting.fill.reset();
    }
    if (painting.fill || painting.stroke) onPath(outline, painting);
}

bool RendererBase::needsGradientPicture() const {
    const Gradient* gradient = state_.brush.gradient();
    return gradient && !takesGradient(*gradient);
}

void RendererBase::fillWithGradientPicture(const Path& outline, FillRule rule) {
    const CommandGroup group(*this, saved);
    clipTo(outline, state_.transform, rule);
    // The clip's path is in page coordinates. Cutting its bounds to the page keeps the picture no
    // larger than what can show.
    const Box area = state_.clip->path.bounds().intersection({0, 0, Width(), Height()});
    if (area.isEmpty()) return;
    // The gradient takes the transform, and the identity stays behind: the area is in page
    // coordinates, and the picture must not be transformed again.
    const auto picture = pictureOfGradient(*state_.brush.gradient(), std::exchange(state_.transform, {}), area);
    // At 15 ns a pixel, a picture of 1000 by 1000 pixels counts as 15 ms.
    work_.count(costOfGradientPixel * pixelCountOf(*picture));
    onPicture(picture, area);
}

bool RendererBase::fillWithTexture(const Path& outline, FillRule rule) {
    const CommandGroup group(*this, saved);
    clipTo(outline, state_.transform, rule);
    // A metafile used as the texture may fill paths with the brush it finds; with the texture
    // still set, those would come back here without end.
    state_.brush.type = solidBrush;
    // The box is in the coordinates of the outline, as the transform still applies. It may reach
    // beyond the shape, which the clip cuts off.
    return drawFile(BrushTexturePath(), outline.bounds());
}

// Text

HRESULT RendererBase::DrawGlyphs(const GlyphRun& given) {
    return answer([&] {
        requireSoundRun(given);
        // Declared out here because the run may point into it until it is painted.
        std::vector<Glyph> spare;
        const GlyphRun run = withPlacedGlyphs(given, spare);
        const double size = state_.font.size;
        // Leaves before beginElement, which would settle the text gathered so far; several texts
        // then would intersect instead of adding up to one clip.
        if (enclosingGroup() == clip) return clippingText().append(runOutline(run, size), state_.transform);
        beginElement(std::isfinite(size));
        if (size > 0 && !run.glyphs.empty()) paintRun(run);
    });
}

void RendererBase::paintRun(const GlyphRun& run) {
    const bool fills = run.paint == GlyphRun::fill || run.paint == GlyphRun::fillAndStroke;
    if (!fills || !needsGradientPicture()) return onRun(run);

    // The glyphs are filled as outlines, and the run still goes to the hook: as invisible text
    // after a fill, or as a stroke where one was asked for too.
    fillWithGradientPicture(runOutline(run, state_.font.size), FillRule::nonZero);
    GlyphRun rest = run;
    rest.paint = run.paint == GlyphRun::fill ? GlyphRun::invisible : GlyphRun::stroke;
    onRun(rest);
}

HRESULT RendererBase::CommandDrawText(const std::string& string, double x, double y, double width, double,
                                      double baseLineOffset) {
    return answer([&] {
        if (enclosingGroup() == annotation) return onAnnotation(string);
        // The text stands on a base line: y 20 with an offset of 4 puts it at 24. The height isn't
        // used.
        drawBoxedText(BoxedText::plain(state_.font, string, {x, y + baseLineOffset}, width));
    });
}

HRESULT RendererBase::CommandDrawTextEx(const std::string& unicodeText, const std::string& gidText,
                                        const std::string& sourceCodeText, double x, double y, double width, double,
                                        double baseLineOffset, std::uint32_t) {
    return answer([&] {
        if (enclosingGroup() == annotation) return onAnnotation(unicodeText);
        drawBoxedText(
            BoxedText::extended(state_.font, unicodeText, gidText, sourceCodeText, {x, y + baseLineOffset}, width));
    });
}

void RendererBase::drawBoxedText(const BoxedText& boxed) {
    // A clip takes neither shadow nor stroke, just the glyphs, which come back through DrawGlyphs.
    if (enclosingGroup() == clip) return boxed.drawOnlyGlyphs(*this, GlyphRun::fill);
    boxed.draw(*this, enclosingGroup() == strokedText ? GlyphRun::stroke : GlyphRun::fill, state_.shadow);
}

HRESULT RendererBase::PathCommandText(const std::string& string, double x, double y, double width, double height,
                                      double baseLineOffset) {
    // The code is dropped; a failure shows in LastError alone.
    CommandDrawText(string, x, y, width, height, baseLineOffset);
    return S_OK;
}

HRESULT RendererBase::PathCommandTextEx(const std::string& unicodeText, const std::string& gidText,
                                        const std::string& sourceCodeText, double x, double y, double width,
                                        double height, double baseLineOffset, std::uint32_t flags) {
    CommandDrawTextEx(unicodeText, gidText, sourceCodeText, x, y, width, height, baseLineOffset, flags);
    return S_OK;
}

// Pictures and links

HRESULT RendererBase::DrawPicture(std::shared_ptr<const Picture> picture, double x, double y, double width,
                                  double height) {
    return answer([&] { paintPicture(picture, {x, y, width, height}); });
}

void RendererBase::paintPicture(const std::shared_ptr<const Picture>& picture, const Box& box) {
    if (!picture || !isSound(*picture)) throw Failure(E_INVALIDARG, "a picture has too few bytes");
    if (picture->format == Picture::pdfImage && Type() != pdfWriter)
        throw Failure(E_INVALIDARG, "a picture is meant for PDF files alone");
    beginElement(box.isFinite());
    // A box without area draws nothing and is no failure. Negative sizes go on to the hook.
    if (box.width != 0 && box.height != 0) onPicture(picture, box);
}

HRESULT RendererBase::DrawImage(const Ref<IUnknown>& image, double x, double y, double width, double height) {
    return answer([&] {
        const auto frame = image.as<IKwUncompressedVideoFrame>();
        const auto picture = frame ? pictureOfFrame(*frame, true) : nullptr;
        // Covers both an object that is no frame and a frame that gives no picture.
        if (!picture) throw Failure(errorNoFrame, "the image is no frame with pixels");
        paintPicture(picture, {x, y, width, height});
    });
}

HRESULT RendererBase::DrawImageFromFile(const std::string& file, double x, double y, double width, double height) {
    bool drawn = false;
    const HRESULT code = answer([&] { drawn = drawFile(file, {x, y, width, height}); });
    // S_FALSE tells that nothing threw but the file gave no picture. A file that can't be read
    // ends here too, with its reason in LastError.
    return code == S_OK && !drawn ? S_FALSE : code;
}

bool RendererBase::drawFile(const std::string& file, const Box& box) {
    std::string bytes;
    if (answer([&] { bytes = readPictureFile(file); }) != S_OK) return false;
    // Tried first, since a metafile isn't one picture but commands played into this renderer.
    if (playMetafile(bytes, *this, box)) return true;
    // Compares the contents, not the names, so a file that changed on disk is decoded anew. Equal
    // bytes keep the same object, which lets a hook know it by its pointer.
    if (!lastFile_ || lastFile_->bytes != bytes) lastFile_ = pictureOfFile(std::move(bytes));
    if (lastFile_) paintPicture(lastFile_, box);
    return lastFile_ != nullptr;
}

HRESULT RendererBase::AddLink(const std::string& target, double x, double y, double width, double height,
                              LinkFrame frame) {
    return answer([&] {
        const Box box{x, y, width, height};
        beginElement(box.isFinite());
        // Unlike a picture, a link with an empty box still reaches the hook.
        onLink(target, box, frame);
    });
}

HRESULT RendererBase::AddAnchor(const std::string& name, double x, double y) {
    return answer([&] {
        const Point place{x, y};
        beginElement(place.isFinite());
        // The place is passed as given; the transform is in the state for the hook to apply.
        onAnchor(name, place);
    });
}

}  // namespace folioport::graphics
