/*
 * Lays out a text once and draws it as often as needed. The glyphs come either from shaping the
 * text with a font found by name or from glyph numbers into a given font file. Both ways measure
 * from x = 0 and leave the total width behind; then the glyphs move to the origin, and the
 * extended form adds its lines from that width. Drawing puts the shadow first, so that the text
 * covers it.
 */
#include "graphics/drawing/BoxedText.h"

#include "graphics/drawing/commands.h"
#include "graphics/fonts/glyphOutline.h"
#include "graphics/fonts/openFontFile.h"
#include "platform/object/Failure.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDomReader.h"

namespace folioport::graphics {
namespace {

/// Texts end at a zero, so another number stands for it.
std::uint32_t withZero(std::uint32_t number) { return number == 65534 ? 0 : number; }

// Gives a glyph the character code it had in its source. Text that is empty, can't be loaded or
// has another root leaves the glyph as it is; a missing number counts as 0, and a missing length
// becomes 1 through the clamp.
void readSourceCode(const std::string& xml, Glyph& glyph) {
    XmlDomReader element;
    if (xml.empty() || !element.LoadXml(xml) || !element.SelectRoot("/PDF-Text")) return;
    const auto number = [&](const char* name) {
        return withZero(parseNumber<std::uint32_t>(element.GetAttribute(name)).value_or(0));
    };
    glyph.code = number("code");
    glyph.cid = static_cast<std::uint16_t>(number("cid"));
    glyph.codeLength = static_cast<std::uint8_t>(std::clamp(number("len"), 1u, 4u));
}

}  // namespace

BoxedText BoxedText::plain(const CFont& font, const std::string& text, Point origin, double width) {
    BoxedText boxed(origin);
    boxed.shape(font, text, font.characterSpace, width);
    boxed.moveToOrigin();
    return boxed;
}

BoxedText BoxedText::extended(const CFont& font, const std::string& text, const std::string& glyphNumbers,
                              const std::string& sourceCode, Point origin, double width) {
    BoxedText boxed(origin);
    // Glyph numbers mean something only within their own font file, so without either of the two
    // the text is shaped by font name. Only that way fits the text to the box width.
    if (font.path.empty() || glyphNumbers.empty()) {
        boxed.shape(font, text, 0, width);
    } else {
        boxed.takeGlyphs(font, text, glyphNumbers, sourceCode);
    }
    boxed.moveToOrigin();
    if (!boxed.runs_.empty()) boxed.addLines(font);
    return boxed;
}

void BoxedText::shape(const CFont& font, const std::string& text, double characterSpace, double boxWidth) {
    if (text.empty()) return;
    const Font face = findFont(font.name, font.bold(), font.italic());
    xHeight_ = face.metrics.xHeight;
    runs_ = shapeText(face, font.size, text);

    std::vector<Glyph*> fromLeft;
    for (ShapedRun& run : runs_) {
        for (Glyph& glyph : run.glyphs) fromLeft.push_back(&glyph);
    }
    // Spacing has to grow from left to right, whatever order the runs hold their glyphs in. The
    // pointers stay valid because the runs aren't changed from here on.
    std::ranges::stable_sort(fromLeft, {}, &Glyph::x);
    // Starts one space below zero so that the first glyph with text isn't moved: a space of 2
    // shifts such glyphs by 0, 2, 4. A glyph without text of its own moves along with the one
    // before it.
    double spaces = -characterSpace;
    for (Glyph* glyph : fromLeft) {
        if (glyph->textLength > 0) spaces += characterSpace;
        glyph->x += spaces;
        width_ = std::max<double>(width_, glyph->x + glyph->advance);
    }
    if (face.sameWidths || !(boxWidth > 0 && width_ > 0)) return;

    // The exchange hands out the natural width and stores the box's in its place, so later lines
    // are as long as the fitted text. A width of 40 in a box of 50 gives a factor of 1.25.
    const double factor = boxWidth / std::exchange(width_, boxWidth);
    for (Glyph* glyph : fromLeft) {
        glyph->x *= factor;
        glyph->advance *= factor;
        glyph->stretch *= factor;
    }
}

/// Each glyph gets a character, the last one all that are left.
void BoxedText::takeGlyphs(const CFont& font, const std::string& text, std::string_view numbers,
                           const std::string& sourceCode) {
    ShapedRun& run = runs_.emplace_back(ShapedRun{.font = openFontFile(font.path), .text = text});
    std::string_view rest = text;
    while (!numbers.empty()) {
        // The numbers come as a text in which each character's code is a glyph number.
        Glyph& glyph = run.glyphs.emplace_back(Glyph{.id = withZero(takeCharacter(numbers))});
        glyph.x = width_;
        glyph.advance = glyphAdvance(run.font, glyph.id) * font.size * millimetresPerPoint;
        width_ += glyph.advance;

        glyph.textStart = text.size() - rest.size();
        if (!rest.empty()) takeCharacter(rest);
        // With the text "abc" and two glyphs, the first covers "a" and the second "bc". Glyphs
        // beyond the last character get a length of 0.
        const std::size_t end = numbers.empty() ? text.size() : text.size() - rest.size();
        glyph.textLength = std::min<std::size_t>(end - glyph.textStart, UINT16_MAX);
    }
    // The one source code goes to the first glyph, which exists because the caller has checked
    // that there are numbers.
    readSourceCode(sourceCode, run.glyphs.front());
}

void BoxedText::moveToOrigin() {
    for (ShapedRun& run : runs_) {
        for (Glyph& glyph : run.glyphs) {
            glyph.x += origin_.x;
            glyph.y += origin_.y;
        }
    }
}

// Needs at least one run, whose slant shifts the strikeout sideways to match leaning letters at
// that height. At 12 points the lines are 0.8 points thick, or 1.2 in bold. The strikeout is
// centred at half the x-height.
void BoxedText::addLines(const CFont& font) {
    constexpr double underlineGap = 3 * millimetresPerPoint;
    const double em = font.size * millimetresPerPoint, thickness = em / (font.bold() ? 10 : 15);
    if (font.strikeout()) {
        const double height = xHeight_ * em / 2, lean = runs_.front().slant ? height * GlyphRun::slanting : 0;
        lines_.append(Path::rectangle({origin_.x + lean, origin_.y - height - thickness / 2, width_, thickness}));
    }
    if (font.underline()) lines_.append(Path::rectangle({origin_.x, origin_.y + underlineGap, width_, thickness}));
}

void BoxedText::draw(IKwRenderer& renderer, GlyphRun::Paint paint, const CShadow& shadow) const {
    if (shadow.visible) {
        const CommandGroup saved(renderer, IKwRenderer::saved);
        // The shift comes before the current transform, so the shadow's distance is scaled and
        // turned with the text.
        setTransform(renderer, Matrix::translation(shadow.distanceX, shadow.distanceY).then(transformOf(renderer)));
        renderer.SetBrushType(IKwRenderer::solidBrush);
        renderer.SetBrushColor1(shadow.color);
        renderer.SetBrushAlpha1(shadow.alpha);
        renderer.SetPenAlpha(shadow.alpha);
        drawInBrush(renderer, paint);
    }
    const CommandGroup saved(renderer, IKwRenderer::saved);
    drawInBrush(renderer, paint);
}

void BoxedText::drawInBrush(IKwRenderer& renderer, GlyphRun::Paint paint) const {
    // Keeps the pen in the colour of the brush, for the shadow as for the text; callers wrap this
    // in a saved group because it changes the pen.
    renderer.SetPenColor(renderer.BrushColor1());
    drawOnlyGlyphs(renderer, paint);
    if (!lines_.isEmpty()) drawPath(renderer, lines_, IKwRenderer::fillNonZero);
}

void BoxedText::drawOnlyGlyphs(IKwRenderer& renderer, GlyphRun::Paint paint) const {
    for (const ShapedRun& run : runs_) {
        const HRESULT code = renderer.DrawGlyphs(run.view(paint));
        // Runs before the refused one have already been drawn.
        if (code != S_OK) throw Failure(code, "a text can't be drawn");
    }
}

}  // namespace folioport::graphics
