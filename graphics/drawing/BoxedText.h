#pragma once

#include <string>
#include <vector>

#include "graphics/drawing/DrawingState.h"
#include "graphics/fonts/shapeText.h"

namespace folioport::graphics {

/// The text of CommandDrawText or CommandDrawTextEx as runs, with its shadow and its lines.
class BoxedText {
public:
    /// The text begins at `origin`, on its base line, in a box of that width.
    static BoxedText plain(const CFont& font, const std::string& text, Point origin, double width);
    static BoxedText extended(const CFont& font, const std::string& text, const std::string& glyphNumbers,
                              const std::string& sourceCode, Point origin, double width);

    /// Throws when the renderer refuses a run.
    void draw(IKwRenderer& renderer, GlyphRun::Paint paint, const CShadow& shadow) const;
    void drawOnlyGlyphs(IKwRenderer& renderer, GlyphRun::Paint paint) const;

private:
    BoxedText(Point origin) : origin_(origin) {}
    void shape(const CFont& font, const std::string& text, double characterSpace, double boxWidth);
    void takeGlyphs(const CFont& font, const std::string& text, std::string_view numbers,
                    const std::string& sourceCode);
    void addLines(const CFont& font);
    void moveToOrigin();
    void drawInBrush(IKwRenderer& renderer, GlyphRun::Paint paint) const;

    Point origin_;
    double width_ = 0;
    double xHeight_ = 0.5;  // in em
    std::vector<ShapedRun> runs_;
    Path lines_;
};

}  // namespace folioport::graphics
