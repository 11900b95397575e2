/*
 * Carries out the text operators of a content stream. Strings become placed glyphs in glyphs_, and
 * flushGlyphs() paints them with the text state of that moment; so whatever changes their look has
 * to flush first, either through prepareFor() or in setFont() and setTextMatrix(). Outside a piece
 * each show() flushes at its end, while the glyphs of a piece with ActualText wait for its EMC to
 * go out together. Outlines for clipping gather in clip_ until the text object ends.
 */
#include "components/pdfreader/text/TextOperators.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/objects/PdfArray.h"
#include "components/pdfreader/objects/textString.h"
#include "components/pdfreader/text/paintGlyphs.h"

namespace folioport::pdfreader {
namespace {

// Modes 4 to 7 have it: they paint as 0 to 3 do and add to the clip as well.
constexpr std::int32_t clippingModes = 4;  // the bit
constexpr std::int32_t lastRenderMode = 7;
/// A longer text is painted in parts, which take little memory and let a stop be seen.
constexpr std::size_t mostGlyphsAtOnce = 1024;
constexpr std::int64_t workOfGlyph = 2;
/// The outlines stay in memory, and a few bytes of text make many.
constexpr std::int64_t workOfClipPoint = 16;

/// Of marked content that is one cluster; the text is in bytes.
constexpr std::size_t mostGlyphsOfPiece = 16, longestTextOfPiece = 64;

/// Empty for a text that says no more than the glyphs: a soft hyphen is drawn as a hyphen, and what has no text at all
/// is seen nevertheless.
std::string usableActualText(std::string_view bytes) {
    // In UTF-16 a plain letter takes two bytes and after decoding one, so the raw string may be
    // twice as long. This test spares decoding a huge one.
    if (bytes.size() > 2 * longestTextOfPiece) return {};
    std::string text = decodeTextString(bytes);
    return text == "\u00AD" || text.size() > longestTextOfPiece ? std::string() : text;
}

}  // namespace

bool TextOperators::perform(std::uint32_t code, Operands& operands) {
    const auto setNumber = [&](double& field, double factor = 1) {
        if (operands.fit("n")) field = operands.number() * factor;
    };
    switch (code) {
        case "BT"_op: setTextMatrix({}); break;
        case "ET"_op: endTextBlock(); break;
        case "Tc"_op: setNumber(text_.charSpacing); break;
        case "Tw"_op: setNumber(text_.wordSpacing); break;
        case "Tz"_op: setNumber(text_.horizScaling, 0.01); break;
        case "TL"_op: setNumber(text_.leading); break;
        case "Ts"_op: setNumber(text_.rise); break;
        case "Tr"_op:
            if (operands.fit("i")) setRenderMode(operands[0].asInt());
            break;
        case "Tf"_op:
            if (operands.fit("/n")) setFont(operands.name(), operands.number(1));
            break;
        case "Tm"_op:
            if (operands.fit("nnnnnn")) setTextMatrix(operands.matrix());
            break;
        // Sets the leading to the negated y offset, then moves as Td does: `0 -14 TD` leaves a
        // leading of 14 for the next T*.
        case "TD"_op:
            if (operands.fit("nn")) text_.leading = -operands.number(1);
            [[fallthrough]];
        case "Td"_op:
            if (operands.fit("nn")) moveLine(operands.point());
            break;
        case "T*"_op: nextLine(); break;
        // The spacings come first, as the new line and the string follow by falling through ' into
        // Tj. They stay set afterwards.
        case "\""_op:
            if (!operands.fit("nns")) break;
            text_.wordSpacing = operands.number(0);
            text_.charSpacing = operands.number(1);
            [[fallthrough]];
        case "'"_op:
            if (operands.fit("s")) nextLine();
            [[fallthrough]];
        case "Tj"_op:
            if (operands.fit("s")) show(operands[0]);
            break;
        case "TJ"_op:
            if (operands.fit("[")) show(operands[0]);
            break;
        case "BMC"_op:
        case "BDC"_op:
            if (piece_) {
                ++piece_->innerMarks;
            } else if (code == "BDC"_op && !operands.all().empty()) {
                beginPiece(operands.all().back());
            }
            break;
        case "EMC"_op:
            // Inner marks are only counted. After BDC BMC the count is 1, so the first EMC lowers
            // it to 0 and the second ends the piece. The flush must come before the reset, or the
            // glyphs would lose their text.
            if (piece_ && piece_->innerMarks-- == 0) {
                flushGlyphs();
                piece_.reset();
            }
            break;
        case "d0"_op: awaitsGlyphBox_ = false; break;
        case "d1"_op:
            // The first two numbers are the advance of the glyph, which isn't used here; the box
            // is in the other four.
            if (operands.fit("nnnnnn")) setGlyphBox(Box::between(operands.point(2), operands.point(4)));
            break;
        default: return false;
    }
    return true;
}

void TextOperators::setRenderMode(std::int32_t mode) {
    // A mode out of range leaves the old one, so the bit tests elsewhere see 0 to 7 only.
    if (mode >= 0 && mode <= lastRenderMode) text_.renderMode = mode;
}

void TextOperators::setFont(std::string_view name, double size) {
    const GrResources& resources = interpreter_.resources();
    const GrFont& font = fontOf(resources.findFont(name), interpreter_.context().fonts(), resources.fonts());
    // Must come before the assignments, as waiting glyphs are painted with the font and size in
    // text_.
    if (&font != text_.font || size != text_.fontSize) flushGlyphs();
    text_.font = &font;
    text_.fontSize = size;
}

void TextOperators::setTextMatrix(const Matrix& matrix) {
    const Matrix& old = text_.matrix;
    // The shift isn't compared: every waiting glyph has its own origin in user space already, so a
    // mere move doesn't break a piece.
    if (matrix.a != old.a || matrix.b != old.b || matrix.c != old.c || matrix.d != old.d) flushGlyphs();
    text_.matrix = matrix;
    lineStart_ = {};
    moveLine({});
}

void TextOperators::moveLine(Point offset) {
    // Offsets count from the start of the line, not from the end of the shown text: after `100 700
    // Td` and a string, `0 -12 Td` leads to (100, 688) in text space.
    lineStart_ = lineStart_ + offset;
    point_ = text_.matrix(lineStart_);
}

void TextOperators::endTextBlock() {
    // ET may leave glyphs of a piece waiting, but those that clip must be in clip_ before it is
    // applied.
    if (text_.renderMode & clippingModes) flushGlyphs();
    if (clip_) interpreter_.state().clip.addPath(*clip_, {}, FillRule::nonZero);
    clip_.reset();
}

void TextOperators::setGlyphBox(const Box& box) {
    // Only the first d0 or d1 of a glyph's stream counts; a d1 after it, or outside of a glyph,
    // changes nothing.
    if (!std::exchange(awaitsGlyphBox_, false)) return;
    GrState& state = interpreter_.state();
    // Such a glyph is a mere shape in the colour of the text, so its lines take the fill's paint
    // too.
    state.stroke = state.fill;
    state.colorsFixed = true;
    interpreter_.device().setType3GlyphBBox(state, box);
}

void TextOperators::show(const PdfObject& operand) {
    if (!text_.font) text_.font = &interpreter_.context().fonts().fallback();
    showString(operand.asString());
    for (const PdfObject& element : operand.asArray().elements()) {
        if (element.isNumber()) point_ = pointAfterGap(text_, element.asNumber(), point_);
        showString(element.asString());
    }
    if (!piece_) flushGlyphs();
}

/// Whether it changes no more than places. The operators of fonts and matrices notice themselves when they do.
bool TextOperators::keepsLook(std::uint32_t code) {
    switch (code) {
        case "ET"_op:
        case "Td"_op:
        case "TD"_op:
        case "T*"_op:
        case "Tj"_op:
        case "TJ"_op:
        case "BMC"_op:
        case "BDC"_op:
        case "EMC"_op:
        case "BT"_op:
        case "Tf"_op:
        case "Tm"_op: return true;
        default: return false;
    }
}

void TextOperators::beginPiece(const PdfObject& given) {
    const PdfObject& properties = given.isName() ? interpreter_.resources().findProperties(given.asName()) : given;
    std::string text = usableActualText(properties.dictGet("ActualText").asString());
    // An empty text opens no piece, since an empty one inside a piece means that glyphs have taken
    // it.
    if (!text.empty()) piece_ = {std::move(text)};
}

void TextOperators::showString(std::string_view bytes) {
    if (bytes.empty()) return;
    interpreter_.countWork(workOfGlyph * std::ssize(bytes));
    OutputDev& device = interpreter_.device();
    // Such a device gets the whole string at its starting point. The glyphs are placed
    // nevertheless, to move point_, and flushGlyphs() drops them unpainted.
    if (!device.wantsCharByChar()) device.drawTextString(interpreter_.state(), point_, bytes);
    while (!bytes.empty()) {
        point_ = placeGlyphs(text_, bytes, point_, glyphs_, mostGlyphsAtOnce);
        // With more glyphs it is a line or a figure, and they tell where its words stand.
        if (piece_ && !piece_->text.empty() && glyphs_.size() > mostGlyphsOfPiece) piece_.reset();
        // A full list must be emptied here, or placeGlyphs() would take nothing more and the loop
        // wouldn't end. From an empty list, 2500 glyphs go out as 1024, 1024 and, later, 452.
        if (glyphs_.size() == mostGlyphsAtOnce) flushGlyphs();
    }
}

void TextOperators::flushGlyphs() {
    interpreter_.checkStop();
    if (glyphs_.empty()) return;
    // The first flush of a piece takes its text. Later ones set an empty text instead of none, so
    // that it isn't given twice. The string must outlive `actualText`, which points to it.
    const std::string text = piece_ ? std::exchange(piece_->text, {}) : "";
    const Restored actualText(text_.actualText, piece_ ? &text : nullptr);
    if (interpreter_.device().wantsCharByChar()) {
        paintGlyphs(interpreter_, glyphs_);
        if ((text_.renderMode & clippingModes) && text_.font->fontType() != GrFontType::Type3) addGlyphsToClip();
    }
    glyphs_.clear();
}

void TextOperators::addGlyphsToClip() {
    const GrPath outline = outlineOf(text_, glyphs_);
    interpreter_.countWork(workOfClipPoint * std::ssize(outline.points()));
    if (!clip_) clip_.emplace();
    // Goes to device space at once, as clip_ collects from several strings and is applied only at
    // ET.
    clip_->append(outline, interpreter_.state().ctm);
}

}  // namespace folioport::pdfreader
