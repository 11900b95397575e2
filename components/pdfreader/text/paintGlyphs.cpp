/*
 * Chooses how placed glyphs reach the output device: as letters, as a filled or stroked path, or
 * by running the procedures of a Type 3 font. paintGlyphs() first settles what the render mode and
 * the colours leave to paint, then whether pixels are needed, and does the drawing inside the
 * interpreter's paint(). Where shapes are painted in place of letters, the same glyphs follow as
 * invisible text, so that the device still gets their characters.
 */
#include "components/pdfreader/text/paintGlyphs.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/fonts/Gr8BitFont.h"
#include "components/pdfreader/patterns/GrPattern.h"

namespace folioport::pdfreader {
namespace {

bool fills(GlyphRun::Paint paint) { return paint == GlyphRun::fill || paint == GlyphRun::fillAndStroke; }
bool strokes(GlyphRun::Paint paint) { return paint == GlyphRun::stroke || paint == GlyphRun::fillAndStroke; }

bool hasPattern(const GrState& state, GlyphRun::Paint paint) {
    return (fills(paint) && state.fill.isPattern()) || (strokes(paint) && state.stroke.isPattern());
}

/// A Type 3 glyph paints in states of its own, unless its taker sets it as a letter.
bool proceduresNeedPixels(GrInterpreter& interpreter, ShownGlyphs glyphs) {
    const GrTextState& text = interpreter.state().text;
    if (text.font->fontType() != GrFontType::Type3) return false;
    const PdfObject& resources = static_cast<const Gr8BitFont&>(*text.font).type3Resources();
    if (!interpreter.context().blendModesAndMasks().namesOne(resources)) return false;
    const auto hasText = [&](const ShownGlyph& glyph) {
        return text.actualText || text.font->glyphs().glyphFor(glyph.character).hasOwnText;
    };
    // Procedures stay out of account only if the device takes letters without a snapshot and every
    // glyph has a text; one without sends the whole run to pixels.
    return interpreter.device().snapshots() != OutputDev::Snapshots::notForLetters ||
           !std::ranges::all_of(glyphs, hasText);
}

bool textNeedsPixels(GrInterpreter& interpreter, ShownGlyphs glyphs, GlyphRun::Paint paint) {
    const GrState& state = interpreter.state();
    if (proceduresNeedPixels(interpreter, glyphs)) return true;
    // drawAsLetters() puts a plain colour in place of the pattern for such a device, so only
    // blending is left to ask for.
    if (hasPattern(state, paint) && interpreter.device().snapshots() == OutputDev::Snapshots::notForLetters) {
        return state.blends();
    }
    return interpreter.needsPixels(fills(paint), strokes(paint));
}

void replacePatternByColor(GrPaint& paint) {
    // A pattern without a typical colour falls back on the colour that the paint holds.
    if (paint.pattern) paint.setColor(paint.pattern->typicalColor().value_or(paint.color));
}

void drawAsLetters(GrInterpreter& interpreter, ShownGlyphs glyphs, GlyphRun::Paint paint) {
    GrState state = interpreter.state();
    replacePatternByColor(state.fill);
    replacePatternByColor(state.stroke);
    interpreter.device().drawGlyphs(state, glyphs, paint);
}

void sendInvisibleText(GrInterpreter& interpreter, ShownGlyphs glyphs) {
    const GrState& state = interpreter.state();
    // Inside a Type 3 glyph that has a text of its own, the letters are only its shape; sending
    // them too would give the text twice.
    if (!state.text.isShape) interpreter.device().drawGlyphs(state, glyphs, GlyphRun::invisible);
}

void runType3Glyph(GrInterpreter& interpreter, const Gr8BitFont& font, const ShownGlyph& glyph) {
    const PdfObject& procedure = font.charProc(glyph.character.code);
    if (!interpreter.canRun(procedure)) return;
    GrState& state = interpreter.state();
    const Restored matrix(state.ctm);
    // From the inside out: glyph space, text at its size, the glyph's origin in user space, and
    // then the matrix of the page.
    state.multiplyMatrix(
        font.fontMatrix().then(sizedTextMatrix(state.text)).then(Matrix::translation(glyph.origin.x, glyph.origin.y)));
    // A matrix without an inverse squeezes the glyph to nothing. When beginType3Glyph() answers
    // true, the procedure isn't run and no endType3Glyph() follows.
    if (!state.ctm.inverse() || interpreter.device().beginType3Glyph(state, glyph.character.code)) return;
    {
        // The procedure may change any part of the state. The block ends before endType3Glyph(),
        // which thus gets the state as beginType3Glyph() saw it.
        const Restored saved(state);
        // The procedure starts with a fresh text state, without the outer font. Only the mark of
        // being a shape is handed down, through nested glyphs as well.
        state.text = {.isShape = state.text.isShape || font.glyphs().glyphFor(glyph.character).hasOwnText};
        interpreter.runGlyph(procedure, font.type3Resources());
    }
    interpreter.device().endType3Glyph(state);
}

void paintType3Glyphs(GrInterpreter& interpreter, ShownGlyphs glyphs) {
    OutputDev& device = interpreter.device();
    const auto& font = static_cast<const Gr8BitFont&>(*interpreter.state().text.font);
    const bool haveText = interpreter.state().text.actualText;
    const auto isLetter = [&](const ShownGlyph& glyph) {
        return device.wantsLetters() && (haveText || font.glyphs().glyphFor(glyph.character).hasOwnText);
    };
    while (!glyphs.empty()) {
        const bool areLetters = isLetter(glyphs.front());
        // Takes the longest run of one kind from the front, so the order of painting is kept:
        // letter, letter, picture, letter make runs of 2, 1 and 1. A run has at least its first
        // glyph, so the loop ends.
        const ShownGlyphs alike(glyphs.begin(), std::ranges::find(glyphs, !areLetters, isLetter));
        glyphs = glyphs.subspan(alike.size());
        if (areLetters) {
            drawAsLetters(interpreter, alike, GlyphRun::fill);
            continue;
        }
        if (device.interpretsType3Glyphs() && device.wantsNonTextContent()) {
            for (const ShownGlyph& glyph : alike) runType3Glyph(interpreter, font, glyph);
        }
        // Also sent when the procedures weren't run, so the text doesn't depend on them.
        sendInvisibleText(interpreter, alike);
    }
}

void paintAsOutlines(GrInterpreter& interpreter, ShownGlyphs glyphs, GlyphRun::Paint paint) {
    if (interpreter.device().wantsLetters()) return drawAsLetters(interpreter, glyphs, paint);
    // Without a rule the path is only stroked.
    const auto rule = fills(paint) ? std::optional(FillRule::nonZero) : std::nullopt;
    interpreter.paintPath(outlineOf(interpreter.state().text, glyphs), rule, strokes(paint));
    sendInvisibleText(interpreter, glyphs);
}

/// A line as thin as the device can draw makes small letters fat or eats them away, so only white ones keep it.
bool hasNeedlessHairline(const GrState& state) {
    constexpr std::int32_t white = 0xFFFFFF;
    // With width 0, black letters lose their line, and so do white ones with a white line; white
    // letters with a black line keep it.
    return state.line.width == 0 && (state.fill.color != white || state.stroke.color == white);
}

}  // namespace

GlyphRun::Paint paintOfText(const GrState& state) {
    // Drops the clipping bit, so mode 6 paints as 2 and mode 7 as 3, which is invisible.
    const auto mode = static_cast<GlyphRun::Paint>(state.text.renderMode & 3);
    // A Type 3 glyph paints itself.
    if (state.text.font->fontType() == GrFontType::Type3) return mode == GlyphRun::invisible ? mode : GlyphRun::fill;
    // A paint that marks nothing counts as absent: mode 2 with such a fill is only stroked, and
    // with two of them the text becomes invisible but is still sent.
    const bool fill = fills(mode) && !state.fill.marksNothing(), stroke = strokes(mode) && !state.stroke.marksNothing();
    if (fill) return stroke && !hasNeedlessHairline(state) ? GlyphRun::fillAndStroke : GlyphRun::fill;
    return stroke ? GlyphRun::stroke : GlyphRun::invisible;
}

void paintGlyphs(GrInterpreter& interpreter, ShownGlyphs glyphs) {
    const GrState& state = interpreter.state();
    const GlyphRun::Paint paint = paintOfText(state);
    if (paint == GlyphRun::invisible) return sendInvisibleText(interpreter, glyphs);
    const bool needsPixels = textNeedsPixels(interpreter, glyphs, paint);
    // The device may leave glyphs out only while snapshots are looked for and these glyphs need
    // none themselves.
    const bool isInNoSnapshot = interpreter.looksForSnapshots() && !needsPixels;
    interpreter.paint(needsPixels, [&] {
        if (isInNoSnapshot && interpreter.device().leavesOut(state, glyphs)) return;
        // Comes before the test for patterns, as Type 3 glyphs have procedures and no outlines to
        // make a path of.
        if (state.text.font->fontType() == GrFontType::Type3) return paintType3Glyphs(interpreter, glyphs);
        if (state.text.isShape || hasPattern(state, paint)) return paintAsOutlines(interpreter, glyphs, paint);
        interpreter.device().drawGlyphs(state, glyphs, paint);
    });
}

}  // namespace folioport::pdfreader
