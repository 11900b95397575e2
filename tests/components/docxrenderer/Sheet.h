/*
 * Turns drawing in points into calls on an IKwRenderer, which takes millimetres. Lengths are
 * scaled on the way in and widths are scaled back before they are answered, while font sizes go
 * through as points. Shapes end in fill() or stroke(), which set the brush or pen and then send
 * the path. A page has to be begun with newPage() before anything is drawn, and a clip has to be
 * set before the drawings that it should cut.
 */
#pragma once

#include <string>

#include "graphics/drawing/commands.h"
#include "graphics/fonts/shapeText.h"

namespace folioport::docxrenderer {

// Callers name just the fields they change, as in {.size = 40, .angle = 90}. Designated
// initialisers must follow the order of declaration, so moving a field can break them.
struct TextStyle {
    std::string family = "Arial";
    double size = 12;
    bool bold = false;
    bool italic = false;
    std::int32_t color = 0;  // 0x00BBGGRR
    double angle = 0;        // degrees clockwise about the start of the base line
    GlyphRun::Paint paint = GlyphRun::fill;
    double spacing = 0;  // between letters
};

/// Draws on a renderer; all lengths are points.
class Sheet {
public:
    // The low byte is red, so red is 0x0000FF here, yet a pixel read back from a picture file says
    // "FF0000".
    static constexpr std::int32_t white = 0xFFFFFF, red = 0x0000FF, green = 0x00FF00, blue = 0xFF0000;

    explicit Sheet(IKwRenderer& renderer) : renderer_(renderer) {}

    HRESULT newPage(double width = 600, double height = 800) {
        const HRESULT code = renderer_.NewPage();
        renderer_.SetWidth(width * millimetres);
        renderer_.SetHeight(height * millimetres);
        return code;
    }

    // Leaves style.spacing out, since shaping is given only the font and the size.
    static double widthOf(const std::string& text, const TextStyle& style = {}) {
        return graphics::widthOf(shaped(text, style)) / millimetres;
    }

    /// From the left end of its base line. Answers where it ends.
    double text(double x, double y, const std::string& text, const TextStyle& style = {}) {
        // Has a name so that it lasts until the return; a temporary would end before the font is
        // set.
        const graphics::CommandGroup group(renderer_, IKwRenderer::saved);
        renderer_.SetFontName(style.family);
        renderer_.SetFontSize(style.size);
        renderer_.SetFontStyle(style.bold * IKwRenderer::boldStyle + style.italic * IKwRenderer::italicStyle);
        renderer_.SetBrushColor1(style.color);
        // Turning comes first and moving second, so the start of the base line stays at (x, y).
        // The other order would swing it around the corner of the page.
        graphics::setTransform(renderer_, graphics::Matrix::rotation(style.angle * graphics::radiansPerDegree)
                                              .then(graphics::Matrix::translation(x * millimetres, y * millimetres)));
        auto runs = shaped(text, style);
        for (graphics::ShapedRun& run : runs) {
            // With a spacing of 2, the first three glyphs of a run move by 0, 2 and 4 points.
            for (std::size_t i = 0; i < run.glyphs.size(); ++i) run.glyphs[i].x += i * style.spacing * millimetres;
            renderer_.DrawGlyphs(run.view(style.paint));
        }
        return x + graphics::widthOf(runs) / millimetres;
    }

    void fill(const graphics::Path& path, std::int32_t color = 0) {
        renderer_.SetBrushColor1(color);
        graphics::drawPath(renderer_, inMillimetres(path), IKwRenderer::fillNonZero);
    }
    void stroke(const graphics::Path& path, double width = 0.5, std::int32_t color = 0) {
        renderer_.SetPenSize(width * millimetres);
        renderer_.SetPenColor(color);
        graphics::drawPath(renderer_, inMillimetres(path), IKwRenderer::stroke);
    }
    void rectangle(const graphics::Box& box, std::int32_t color = 0) { fill(graphics::Path::rectangle(box), color); }
    void oval(const graphics::Box& box, std::int32_t color = 0) {
        graphics::Path path;
        path.arcTo(box, 0, 360);
        fill(path, color);
    }
    void line(graphics::Point from, graphics::Point to, double width = 0.5, std::int32_t color = 0) {
        graphics::Path path;
        path.moveTo(from);
        path.lineTo(to);
        stroke(path, width, color);
    }

    void picture(std::shared_ptr<const Picture> picture, const graphics::Box& box) {
        renderer_.DrawPicture(std::move(picture), box.x * millimetres, box.y * millimetres, box.width * millimetres,
                              box.height * millimetres);
    }
    void link(const std::string& target, const graphics::Box& box) {
        renderer_.AddLink(target, box.x * millimetres, box.y * millimetres, box.width * millimetres,
                          box.height * millimetres);
    }
    void anchor(const std::string& name, double x, double y) {
        renderer_.AddAnchor(name, x * millimetres, y * millimetres);
    }

    void clip(const graphics::Box& box) { graphics::clipTo(renderer_, inMillimetres(graphics::Path::rectangle(box))); }
    void resetClip() { graphics::resetClip(renderer_); }

private:
    static constexpr double millimetres = graphics::millimetresPerPoint;

    static std::vector<graphics::ShapedRun> shaped(const std::string& text, const TextStyle& style) {
        return graphics::shapeText(graphics::findFont(style.family, style.bold, style.italic), style.size, text);
    }
    // Scales a copy, so a test can draw the same path again. The width of a pen is no part of the
    // path, so stroke() scales it separately.
    static graphics::Path inMillimetres(const graphics::Path& path) {
        graphics::Path scaled;
        scaled.append(path, graphics::Matrix::scaling(millimetres, millimetres));
        return scaled;
    }

    // Not owned: the renderer must outlive the sheet, so the fixtures declare theirs first.
    IKwRenderer& renderer_;
};

}  // namespace folioport::docxrenderer
