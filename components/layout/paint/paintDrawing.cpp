/*
 * Paints the shapes of a drawing in their order, so that a later one covers an earlier one.
 * paintDrawing scales a shape's rectangle, moves it to its place on the page in millimetres, and
 * has the layers painted under the shape's flips and rotation, then the text under turns of its
 * own. LayerPainter leads paths from the shape's coordinates to the page through one matrix. Brush
 * and pen are state of the renderer, so they are set before what they draw, and saved groups keep
 * turns and clips from reaching the next shape.
 */
#include "components/layout/paint/paintDrawing.h"

#include <ranges>

#include "components/layout/paint/paintPage.h"
#include "components/layout/tree/Drawing.h"
#include "graphics/drawing/commands.h"
#include "graphics/drawing/runOutline.h"
#include "graphics/metafiles/playMetafile.h"

namespace folioport::layout {
namespace {

/// Turns what is drawn from now on about a point.
void turnAbout(graphics::Point centre, const graphics::Matrix& turn, IKwRenderer& renderer) {
    // The new turn acts on points before the transform that is already there. Of two calls in a
    // row the second turn is therefore applied first.
    if (turn != graphics::Matrix())
        graphics::setTransform(renderer, turn.about(centre).then(graphics::transformOf(renderer)));
}

graphics::Matrix rotationBy(double degrees) { return graphics::Matrix::rotation(degrees * graphics::radiansPerDegree); }

/// Paints the layers of one shape.
class LayerPainter {
public:
    // The matrix takes (x, y) of the shape to (box.x + scale.x * x, box.y + scale.y * y).
    LayerPainter(const graphics::Box& box, graphics::Point scale, IKwRenderer& renderer)
        : box_(box), toBox_{scale.x, 0, 0, scale.y, box.x, box.y}, renderer_(renderer) {}

    void operator()(const Figure& figure) const { draw(placed(figure.path), figure.paint); }

    void operator()(const ShownPicture& shown) const {
        if (box_.isEmpty()) return;
        const graphics::CommandGroup saved(renderer_, IKwRenderer::saved);
        if (!shown.clip.isEmpty()) graphics::clipTo(renderer_, placed(shown.clip), graphics::FillRule::evenOdd);
        if (shown.crop != Sides<double>()) graphics::clipTo(renderer_, graphics::Path::rectangle(box_));
        const auto [top, right, bottom, left] = shown.crop;
        // The crop is given in shares of the whole picture, and the box shows what is left of it.
        // With 0.25 cut off at the left and at the right, a box 100 wide gives a picture 200 wide
        // that begins 50 before the box; the clip to the box hides the rest.
        const double width = box_.width / (1 - left - right), height = box_.height / (1 - top - bottom);
        const graphics::Box whole{box_.x - left * width, box_.y - top * height, width, height};

        renderer_.SetBrushAlpha1(shown.alpha);
        const auto& [picture, metafile] = shown.file->content();
        if (picture) renderer_.DrawPicture(picture, whole.x, whole.y, whole.width, whole.height);
        if (!metafile.empty()) graphics::playMetafile(metafile, renderer_, whole);
    }

    void operator()(const ArtText& art) const {
        constexpr double size = 72;  // any would do: the letters are stretched
        const std::vector<graphics::ShapedRun> runs = centredLines(art, size);
        graphics::Path letters;
        for (const graphics::ShapedRun& run : runs) letters.append(graphics::runOutline(run.view(), size));
        // Undoing the letters' bounds and then applying the box leads the ink exactly onto the
        // box: ink of 40 by 20 in a box of 80 by 20 is doubled in width and keeps its height.
        // Without an inverse there is nothing to stretch, and the text is left out.
        const auto fromInk = graphics::Matrix::onto(letters.bounds()).inverse();
        if (!fromInk || box_.isEmpty()) return;
        const graphics::Matrix stretch = fromInk->then(graphics::Matrix::onto(box_));

        if (art.paint.fill) {
            const graphics::CommandGroup saved(renderer_, IKwRenderer::saved);
            graphics::setTransform(renderer_, stretch.then(graphics::transformOf(renderer_)));
            // The renderer's transform now contains the stretch, so the stretch is taken out of
            // the gradient's matrix. The gradient then spans the shape as it does in a figure, and
            // isn't distorted with the letters.
            chooseBrush(*art.paint.fill, toBox_.then(stretch.inverse().value_or(graphics::Matrix())));
            renderer_.SetFontName(art.style->family->name);
            renderer_.SetFontSize(size);
            for (const graphics::ShapedRun& run : runs) renderer_.DrawGlyphs(run.view());
        }
        // The path is stretched here and not the transform, so the pen keeps the same width in
        // both directions.
        graphics::Path outline;
        outline.append(letters, stretch);
        draw(outline, {.stroke = art.paint.stroke});
    }

private:
    // Centres each line about x = 0 and sets it one font size below the line before. Where the
    // whole lies doesn't matter, since the caller stretches it from its ink.
    static std::vector<graphics::ShapedRun> centredLines(const ArtText& art, double size) {
        const graphics::Font font = graphics::findFont(art.style->family->name, art.style->bold, art.style->italic);
        std::vector<graphics::ShapedRun> runs;
        double baseLine = 0;
        for (const auto line : std::views::split(art.text, '\n')) {
            std::vector<graphics::ShapedRun> shaped = graphics::shapeText(font, size, {line.begin(), line.end()});
            const double middle = graphics::widthOf(shaped) / 2;
            for (graphics::ShapedRun& run : shaped) {
                for (Glyph& glyph : run.glyphs) {
                    // Half the width of the whole line, not of the run, so that the runs of a line
                    // keep their places next to each other.
                    glyph.x -= middle;
                    glyph.y += baseLine;
                }
                runs.push_back(std::move(run));
            }
            // An empty line has no runs but still moves the next one down.
            baseLine += size * graphics::millimetresPerPoint;
        }
        return runs;
    }

    graphics::Path placed(const graphics::Path& path) const {
        graphics::Path result;
        result.append(path, toBox_);
        return result;
    }

    void draw(const graphics::Path& path, const Paint& paint) const {
        if (!paint.fill && !paint.stroke) return;
        if (paint.fill) chooseBrush(*paint.fill, toBox_);
        if (paint.stroke) choosePen(*paint.stroke);
        graphics::drawPath(renderer_, path,
                           (paint.fill ? IKwRenderer::fillEvenOdd : 0) | (paint.stroke ? IKwRenderer::stroke : 0));
    }

    void chooseBrush(const Paint::Fill& fill, const graphics::Matrix& fromShape) const {
        // The layers of a shape share one saved state, so the brush is set anew each time, without
        // counting on what the layer before has left.
        renderer_.SetBrushType(IKwRenderer::solidBrush);
        renderer_.SetBrushColor1(fill.color);
        renderer_.SetBrushAlpha1(fill.alpha);
        if (!fill.gradient) return;
        // The matrix depends on where this shape stands, so it goes into a copy; the fill's own
        // gradient stays as it is for the next painting.
        const auto gradient = std::make_shared<Gradient>(*fill.gradient);
        gradient->matrix = {fromShape.a, fromShape.b, fromShape.c, fromShape.d, fromShape.e, fromShape.f};
        renderer_.SetBrushGradient(gradient);
    }

    void choosePen(const Paint::Stroke& stroke) const {
        renderer_.SetPenColor(stroke.color);
        renderer_.SetPenAlpha(stroke.alpha);
        renderer_.SetPenSize(inMillimetres(stroke.width));
        renderer_.SetPenLineStartCap(stroke.cap);
        renderer_.SetPenLineJoin(stroke.join);
        renderer_.SetPenDashStyle(stroke.dashes.empty() ? IKwRenderer::solidLine : IKwRenderer::customDashes);
        if (!stroke.dashes.empty()) renderer_.PenDashPattern(stroke.dashes);
    }

    graphics::Box box_;
    graphics::Matrix toBox_;
    IKwRenderer& renderer_;
};

void paintLayers(const Shape& shape, const graphics::Box& box, graphics::Point scale, IKwRenderer& renderer) {
    const graphics::CommandGroup saved(renderer, IKwRenderer::saved);
    const auto flips = graphics::Matrix::scaling(shape.flipsHorizontally ? -1 : 1, shape.flipsVertically ? -1 : 1);
    // The flips come first and the rotation after them, both about the centre of the box. The
    // other way round, a shape with a single flip would lean to the opposite side.
    turnAbout(box.centre(), flips.then(rotationBy(shape.rotation)), renderer);
    for (const auto& layer : shape.layers) std::visit(LayerPainter(box, scale, renderer), layer);
}

/// Text is never mirrored; in a shape that is flipped vertically it stands on its head.
void paintShapeText(const Shape& shape, const graphics::Box& box, const Box& text, const Rect& drawing,
                    IKwRenderer& renderer) {
    const graphics::CommandGroup saved(renderer, IKwRenderer::saved);
    turnAbout(box.centre(), rotationBy(shape.rotation + (shape.flipsVertically ? 180 : 0)), renderer);
    // This turn acts on the text before the shape's own, so the text turns about its own centre
    // and is then carried round with the shape.
    turnAbout(inMillimetres(text.rect.movedBy(drawing.x, drawing.y)).centre(), rotationBy(shape.text->rotation),
              renderer);
    paintStory({text}, drawing.x, drawing.y, renderer);
}

}  // namespace

void paintDrawing(const DrawingBox& drawing, const Rect& rect, IKwRenderer& renderer) {
    const graphics::Point scale = drawing.drawing->scaleTo(rect);
    // The texts hold entries just for shapes that have text, in the order of the shapes. If the
    // second and the fourth shape have some, they take entries 0 and 1; with too few entries, at()
    // throws.
    std::size_t nextText = 0;
    for (const Shape& shape : drawing.drawing->shapes) {
        const graphics::Box box = inMillimetres(scaled(shape.rect, scale).movedBy(rect.x, rect.y));
        paintLayers(shape, box, scale, renderer);
        if (shape.text) paintShapeText(shape, box, drawing.texts->at(nextText++), rect, renderer);
    }
}

}  // namespace folioport::layout
