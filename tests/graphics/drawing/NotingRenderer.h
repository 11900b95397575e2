/*
 * Records what RendererBase passes to its drawing hooks, so that a test can look at the outcome of
 * a command. Each hook appends one Element to elements in the order of the calls, mostly with a
 * copy of the drawing state of that moment. textOf turns a recorded outline into a short string
 * for comparison.
 */
#pragma once

#include <cstdio>
#include <string>
#include <vector>

#include "graphics/drawing/RendererBase.h"

namespace folioport::graphics {

/// A path as in SVG, to a hundredth: "M0 0 L10 0 Z".
inline std::string textOf(const Path& path) {
    struct {
        std::string text;
        void add(char step, std::initializer_list<Point> points) {
            text += std::string(text.empty() ? "" : " ") + step;
            const char* gap = "";
            for (const Point point : points) {
                // Adding 0.0 turns a negative zero into a plain one: -0.001 rounds to -0, which %g
                // would print as "-0".
                const auto rounded = [](double value) { return std::round(value * 100) / 100 + 0.0; };
                char numbers[64];
                // %g keeps six significant digits, so hundredths survive only below 10000:
                // 12345.67 becomes 12345.7.
                std::snprintf(numbers, sizeof numbers, "%s%g %g", gap, rounded(point.x), rounded(point.y));
                text += numbers;
                gap = " ";
            }
        }
        void moveTo(Point point) { add('M', {point}); }
        void lineTo(Point point) { add('L', {point}); }
        void curveTo(Point one, Point two, Point end) { add('C', {one, two, end}); }
        void close() { add('Z', {}); }
    } writer;
    path.visit(writer);
    return writer.text;
}

/// Keeps all that its hooks get.
class NotingRenderer : public RendererBase {
public:
    // Which members are filled depends on kind, and the rest keep their defaults. onRun fills them
    // by position, so the order from kind to slant must stay.
    struct Element {
        enum Kind { path, run, picture, link, anchor, annotation };

        Kind kind;
        DrawingState state;
        Path outline;
        Painting painting;
        std::string text;  // of a run, a link, an anchor or an annotation
        std::shared_ptr<const FontFile> font;
        std::vector<Glyph> glyphs;
        GlyphRun::Paint paint = GlyphRun::fill;
        bool embolden = false, slant = false;
        std::shared_ptr<const Picture> pixels;
        Box box;
        LinkFrame frame = noFrame;
    };

    std::int32_t Type() const override { return type; }

    std::vector<Element> elements;
    Taker type = docxRenderer;
    // When false, RendererBase has to paint gradients as clipped pictures instead.
    bool withGradients = true;

private:
    void onPath(const Path& outline, Painting painting) override {
        elements.push_back({Element::path, state(), outline, painting});
    }
    void onRun(const GlyphRun& run) override {
        // Text and glyphs are copied, so the element stays valid after the run is gone.
        elements.push_back({Element::run,
                            state(),
                            {},
                            {},
                            std::string(run.text),
                            run.font,
                            {run.glyphs.begin(), run.glyphs.end()},
                            run.paint,
                            run.embolden,
                            run.slant});
    }
    void onPicture(const std::shared_ptr<const Picture>& picture, const Box& box) override {
        elements.push_back({.kind = Element::picture, .state = state(), .pixels = picture, .box = box});
    }
    void onLink(const std::string& target, const Box& box, LinkFrame frame) override {
        elements.push_back({.kind = Element::link, .state = state(), .text = target, .box = box, .frame = frame});
    }
    void onAnchor(const std::string& name, Point place) override {
        // The point is kept as the corner of a box.
        elements.push_back({.kind = Element::anchor, .state = state(), .text = name, .box = {place.x, place.y}});
    }
    // No state is noted here, so this element holds a default one.
    void onAnnotation(const std::string& xml) override {
        elements.push_back({.kind = Element::annotation, .text = xml});
    }
    bool takesGradient(const Gradient&) const override { return withGradients; }
};

}  // namespace folioport::graphics
