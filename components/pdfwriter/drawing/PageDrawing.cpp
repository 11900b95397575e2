/*
 * Writes paths, text and pictures as PDF operators into the content of one page. For each of these
 * placeBy runs first: it sets the matrix to content units and brings the page's clips in line with
 * the state's. Then colours and pen are set and the figure is written. All this stands inside a
 * "q" that begin() opens and finish() closes. Since "Q" undoes clips, colours and lines alike,
 * begin() also starts paints_ and text_ afresh.
 */
#include "components/pdfwriter/drawing/PageDrawing.h"

#include <utility>

#include "components/pdfwriter/drawing/gradientPattern.h"
#include "components/pdfwriter/drawing/writePath.h"
#include "graphics/drawing/runOutline.h"

namespace folioport::pdfwriter {

using graphics::Box;
using graphics::CPen;
using graphics::DrawingState;
using graphics::FillRule;
using graphics::Matrix;
using graphics::Path;
using graphics::Point;

namespace {

constexpr std::uint8_t opaque = 255;

/// By how much lengths grow at most, roughly.
double largestScaleOf(const Matrix& matrix) {
    return std::max(std::hypot(matrix.a, matrix.b), std::hypot(matrix.c, matrix.d));
}

/// Whether a round pen doesn't stay round.
bool distortsPens(const Matrix& matrix) {
    constexpr double roundEnough = 0.999;
    return matrix.scale() <= largestScaleOf(matrix) * roundEnough;
}

/// One operator for both would let the page, not the fill, shine through the stroke.
bool strokesApart(const CPen& pen, const Matrix& matrix) { return pen.rgba().alpha != opaque || distortsPens(matrix); }

bool hasFill(const GlyphRun& run) { return run.paint == GlyphRun::fill || run.paint == GlyphRun::fillAndStroke; }

bool hasStroke(const GlyphRun& run) { return run.paint == GlyphRun::stroke || run.paint == GlyphRun::fillAndStroke; }

CPen emboldeningPen(const DrawingState& state) {
    return {.size = state.font.size * graphics::millimetresPerPoint * GlyphRun::emboldening};
}

/// The clips that both lists begin with.
std::shared_ptr<const graphics::Clip> commonClip(std::shared_ptr<const graphics::Clip> one,
                                                 std::shared_ptr<const graphics::Clip> other) {
    // The deeper list steps back, or `other` at equal depth, until both stand at the same clip.
    // With a shared clip at depth 1, depths 3 and 2 become 2 and 2, then 2 and 1, then 1 and 1.
    // Lists with nothing in common end in null.
    while (one && other && one != other) {
        auto& deeper = one->depth > other->depth ? one : other;
        deeper = deeper->parent;
    }
    return one == other ? one : nullptr;
}

bool areLong(const graphics::ClipSteps& steps) {
    constexpr std::size_t manyPoints = 100;
    std::size_t points = 0;
    for (const graphics::Clip* clip : steps.nodes) points += clip->path.points().size();
    return points >= manyPoints;
}

/// Givers take a vast rectangle for "everything". Viewers count in floats, and would lose its near edges.
Box surroundingsOf(const CPdfPage& page) {
    constexpr double reach = 10'000;
    const Box sheet{0, 0, page.GetWidth(), page.GetHeight()};
    return contentMatrixOf(page).inverse()->around(sheet).grown(reach);
}

Path rectangleWithin(const Box& area, const Box& rectangle) {
    const Box part = rectangle.intersection(area);
    return part.width < 0 || part.height < 0 ? Path() : Path::rectangle(part);
}

Path lineWithin(const Box& area, Point start, Point end) {
    const Point way = end - start;
    double first = 0, last = 1;
    // Narrows the part of the way, from 0 to 1, that lies between two edges. A line from x = 0 to
    // 1000 and edges at -10 and 100 give -0.01 and 0.1, so it ends at 100. A way of 0 gives
    // infinities: with opposite signs between the edges, which limit nothing, with the same sign
    // outside, which leave no line.
    const auto enter = [&](double toOneSide, double toOther) {
        first = std::max(first, std::min(toOneSide, toOther));
        last = std::min(last, std::max(toOneSide, toOther));
    };
    enter((area.x - start.x) / way.x, (area.right() - start.x) / way.x);
    enter((area.y - start.y) / way.y, (area.bottom() - start.y) / way.y);
    Path line;
    if (first > last) return line;
    line.moveTo(start + way * first);
    line.lineTo(start + way * last);
    return line;
}

}  // namespace

Matrix contentMatrixOf(const CPdfPage& page) {
    constexpr double points = 1 / graphics::millimetresPerPoint;
    // Millimetres with y down from the top become points with y up from the bottom: on a page 842
    // points high, (25.4, 25.4) goes to (72, 770).
    return {points, 0, 0, -points, 0, page.GetHeight()};
}

// Matrix and surroundings come from the page's size at this moment; a later resize doesn't reach
// them.
PageDrawing::PageDrawing(CPdfDocument& document, CPdfPage& page)
    : document_(document),
      page_(page),
      content_(page.directContent()),
      pageToContent_(contentMatrixOf(page)),
      surroundings_(surroundingsOf(page)) {
    begin();
}

void PageDrawing::begin() {
    content_.write("q");
    // What the enclosing "q" has clipped already still holds in the new one.
    clip_ = outerClip_;
    paints_.emplace(page_, document_.objects());
    text_.emplace(page_);
}

void PageDrawing::finish() {
    text_->endText();
    // With outerClip_ set there are two levels of "q" to close.
    if (std::exchange(outerClip_, nullptr)) content_.write("Q");
    content_.write("Q");
}

// State

void PageDrawing::placeBy(const DrawingState& state) {
    toContent_ = state.transform.then(pageToContent_);
    if (state.clip == clip_) return;
    text_->endText();
    if (const auto common = commonClip(clip_, state.clip); common != clip_) leaveClipsInside(common);
    addClipsUpTo(state.clip);
}

/// Only "Q" ends a clip. Long ones that stay get a "q" of their own, or each clip inside would repeat them.
void PageDrawing::leaveClipsInside(const std::shared_ptr<const graphics::Clip>& staying) {
    const graphics::ClipSteps steps = graphics::clipSteps(outerClip_.get(), staying.get());
    if (steps.continued && !areLong(steps)) {
        // Back to the outer clips alone; placeBy then repeats the short ones inside them.
        content_.write("Q");
        return begin();
    }
    finish();
    begin();
    if (!areLong(graphics::clipSteps(nullptr, staying.get()))) return;
    // The long clips go into the first "q" and the second one opens inside them, so that leaving a
    // further clip returns to here.
    addClipsUpTo(staying);
    outerClip_ = staying;
    begin();
}

void PageDrawing::addClipsUpTo(const std::shared_ptr<const graphics::Clip>& last) {
    content_.allOrNothing([&] {
        for (const graphics::Clip* clip : graphics::clipSteps(clip_.get(), last.get()).nodes) addClip(*clip);
    });
    // Set after the block, so that an exception leaves clip_ at the clips that held before.
    clip_ = last;
}

void PageDrawing::addClip(const graphics::Clip& clip) {
    if (const auto rectangle = clip.path.asRectangle(); rectangle || clip.path.steps().size() < 2) {
        // An empty clip has to hide everything, yet "W" needs a path: a rectangle without size,
        // just off the sheet, serves for that.
        const Box shown = rectangle.value_or(Box{}).intersection(surroundings_);
        writeArea(content_, Path::rectangle(shown.isEmpty() ? Box{-1, -1} : shown), pageToContent_);
    } else {
        writePath(content_, clip.path, pageToContent_);
    }
    content_.write(clip.rule == FillRule::evenOdd ? "W* n" : "W n");
}

Paint PageDrawing::paintOf(const graphics::CBrush& brush) {
    const Gradient* gradient = brush.gradient();
    if (!gradient || !canBePattern(*gradient)) return {brush.rgba()};
    // A pattern's matrix counts from the page's initial coordinates and not from those that "cm"
    // has made, so the page's own matrix is applied here.
    const auto [a, b, c, d, e, f] = page_.state().matrix;
    const double unit = page_.userUnit();
    const Matrix toSheet = toContent_.then({a, b, c, d, e, f}).then(Matrix::scaling(1 / unit, 1 / unit));
    return {brush.rgba(), gradientPattern(document_.objects(), *gradient, toSheet)};
}

void PageDrawing::use(const Stroke& stroke) {
    paints_->setStroke(stroke.paint);
    paints_->setLine(stroke.pen, largestScaleOf(toContent_));
}

// Paths

/// Of a rectangle or a straight line that reaches far away; nothing for all others.
std::optional<Path> PageDrawing::partNearPage(const Path& path, const Matrix& transform) const {
    constexpr std::size_t mostPoints = 5;
    if (path.points().size() > mostPoints || surroundings_.contains(transform.around(path.bounds()))) return {};
    const auto fromPage = transform.inverse();
    if (!fromPage) return {};
    // With a turned transform this box is larger than the surroundings, so it cuts off less, but
    // nothing within them.
    const Box area = fromPage->around(surroundings_);
    if (const auto rectangle = path.asRectangle()) return rectangleWithin(area, *rectangle);
    const bool isLine = path.points().size() == 2 && path.steps()[1] == Path::Step::line;
    return isLine ? std::optional(lineWithin(area, path.points()[0], path.points()[1])) : std::nullopt;
}

void PageDrawing::drawPath(const Path& whole, graphics::Painting painting, const DrawingState& state) {
    placeBy(state);
    const std::optional<Path> part = partNearPage(whole, state.transform);
    const Path& path = part ? *part : whole;
    const Stroke pen{state.pen, {state.pen.rgba()}};
    if (painting.fill && painting.stroke && !strokesApart(state.pen, toContent_)) {
        paints_->setFill(paintOf(state.brush));
        use(pen);
        return writeFigures(path, &state.pen, painting.fill == FillRule::evenOdd ? "B*" : "B");
    }
    if (painting.fill) fill(path, *painting.fill, paintOf(state.brush));
    if (painting.stroke) stroke(path, pen);
}

void PageDrawing::fill(const Path& path, FillRule rule, const Paint& paint) {
    paints_->setFill(paint);
    writeFigures(path, nullptr, rule == FillRule::evenOdd ? "f*" : "f");
}

void PageDrawing::stroke(const Path& path, const Stroke& stroke) {
    // strokeDistorted takes the first point and divides by the scale, so it needs a path with
    // points and a scale above 0.
    if (path.isEmpty() || toContent_.determinant() == 0) return;
    use(stroke);
    if (distortsPens(toContent_)) return strokeDistorted(path);
    writeFigures(path, &stroke.pen, "S");
}

/// The matrix that is written never enlarges, so that the points lose nothing by their rounding.
void PageDrawing::strokeDistorted(const Path& path) {
    const Point start = path.points().front();
    const double scale = largestScaleOf(toContent_);
    // With a matrix of 2 by 6 the scale is 6: points are written six times as large, and "cm"
    // brings x down to a third and keeps the size of y. The pen, set to six times its width, so
    // comes out 2 times as wide along x and 6 times along y.
    const Matrix toPen = Matrix::translation(-start.x, -start.y).then(Matrix::scaling(scale, scale));
    text_->endText();
    content_.allOrNothing([&] {
        content_.write("q");
        content_.matrix(Matrix{1 / scale, 0, 0, 1 / scale, start.x, start.y}.then(toContent_)).write("cm");
        writePath(content_, path, toPen);
        content_.write("S Q");
    });
}

void PageDrawing::writeFigures(const Path& path, const CPen* pen, std::string_view operatorName) {
    if (path.isEmpty()) return;
    // With a dashed pen it matters where the outline begins and which way it runs, so that one
    // goes through writePath.
    const bool isArea = !pen || (pen->dashStyle == IKwRenderer::solidLine && path.steps().back() == Path::Step::close);
    text_->endText();
    content_.allOrNothing([&] {
        (isArea ? writeArea : writePath)(content_, path, toContent_);
        content_.write(operatorName);
    });
}

// Runs

void PageDrawing::drawRun(const GlyphRun& run, const DrawingState& state) {
    placeBy(state);
    if (ExportedFont* exported = document_.exportedFonts().ResolveExportedFont(run)) {
        // What the face lacks, viewers make up for as they did in the source.
        return drawAsText({run.font, run.text, run.glyphs, run.paint}, exported->encode(run, state.font.size), state);
    }
    RunFonts& fonts = document_.runFonts();
    if (fonts.canEmbed(run.font)) return drawAsText(run, fonts.encode(run, state.font.size), state);
    // Without a font to embed, the glyphs are drawn as outlines, and the text lies over them
    // unseen, so that it can still be found and copied.
    if (run.paint != GlyphRun::invisible) drawOutlines(run, state);
    if (run.text.empty()) return;
    text_->show({run, fonts.encodeAsHidden(run), state.font.size, toContent_, true}, TextMode::invisible);
}

/// The text has one stroke; where the pen can't be that, it goes along the outlines.
void PageDrawing::drawAsText(const GlyphRun& run, std::span<const CodedGlyph> codes, const DrawingState& state) {
    const bool fills = hasFill(run), emboldens = fills && run.embolden;
    // Emboldening needs the one stroke for itself, in the fill's paint. Without a fill nothing of
    // the run lies below the stroke, so its opacity doesn't matter and just a distorted pen rules
    // it out.
    const bool strokesText =
        hasStroke(run) && !emboldens && !(fills ? strokesApart(state.pen, toContent_) : distortsPens(toContent_));
    const Stroke pen{state.pen, {state.pen.rgba()}};
    if (fills) paints_->setFill(paintOf(state.brush));
    if (emboldens) use({emboldeningPen(state), paintOf(state.brush)});
    if (strokesText) use(pen);

    // A run that is just stroked, with a pen that would be distorted, becomes invisible text here
    // and has its outlines stroked afterwards.
    const TextMode mode = emboldens || strokesText ? (fills ? TextMode::fillAndStroke : TextMode::stroke)
                                                   : (fills ? TextMode::fill : TextMode::invisible);
    text_->show({run, codes, state.font.size, toContent_}, mode);
    if (hasStroke(run) && !strokesText) stroke(graphics::runOutline(run, state.font.size), pen);
}

void PageDrawing::drawOutlines(const GlyphRun& run, const DrawingState& state) {
    const Path outline = graphics::runOutline(run, state.font.size);
    if (hasFill(run)) {
        // Made once for both uses, so that a gradient doesn't get a second pattern.
        const Paint brush = paintOf(state.brush);
        fill(outline, FillRule::nonZero, brush);
        if (run.embolden) stroke(outline, {emboldeningPen(state), brush});
    }
    if (hasStroke(run)) stroke(outline, {state.pen, {state.pen.rgba()}});
}

// Pictures

void PageDrawing::drawPicture(const std::shared_ptr<const Picture>& picture, const Box& box, const DrawingState& state,
                              const std::stop_token& stop, const graphics::Workload& work) {
    placeBy(state);
    // A PDF picture fills the unit square with its first row at the top. A box at (10, 20) of 30
    // by 40 so takes (0, 0) to (10, 60) and (1, 1) to (40, 20), before toContent_ turns y upwards.
    const Matrix place = Matrix::onto({box.x, box.bottom(), box.width, -box.height}).then(toContent_);
    if (place.determinant() == 0) return;
    if (picture->format == Picture::stencil) {
        paints_->setFill(paintOf(state.brush));
    } else {
        paints_->setFillAlpha(state.brush.rgba().alpha);
    }
    text_->endText();
    content_.allOrNothing([&] {
        content_.write("q");
        content_.matrix(place).write("cm");
        // Making the picture can fail or be stopped when "q" and "cm" are written already, hence
        // the one block around all.
        const Reference image = document_.images().imageOf(picture, stop, work);
        content_.name(page_.resources().nameOf(ResourceKind::xObject, image)).write("Do Q");
    });
}

void PageDrawing::drawForm(Reference form) {
    // The form was drawn from a page's initial state, so this drawing's clips and colours must not
    // act on it. After begin() the next placeBy writes the clips again.
    finish();
    content_.name(page_.resources().nameOf(ResourceKind::xObject, form)).write("Do");
    begin();
}

}  // namespace folioport::pdfwriter
