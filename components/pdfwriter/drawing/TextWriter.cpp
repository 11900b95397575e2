/*
 * Turns runs of glyphs into text operators. For each run, GlyphPlacer works out the font size and
 * a matrix for each glyph, and show() passes them on to setFont() and showGlyph(). The latter
 * compares the glyph's place with the one the viewer has reached, kept in `line_`, and then
 * appends to the open string, puts a move into the array, or begins a new line. `open_` tells
 * which brackets are open in the content, so whatever writes another operator has to call
 * closeArray() first.
 */
#include "components/pdfwriter/drawing/TextWriter.h"

#include "components/pdfwriter/drawing/writePath.h"
#include "components/pdfwriter/file/appendObject.h"

namespace folioport::pdfwriter {

using graphics::Matrix;
using graphics::Point;

namespace {

constexpr double thousandth = 0.001;     // of the size: the unit of widths and moves
constexpr double placeTolerance = 0.02;  // points
constexpr std::string_view arrayEnd = ")]TJ\n";

// What viewers take in one array.
constexpr std::size_t mostGlyphsInLine = 4000;
constexpr double longestMove = 32;  // em

bool hasSameFactors(const Matrix& one, const Matrix& other) {
    return one.a == other.a && one.b == other.b && one.c == other.c && one.d == other.d;
}

/// Makes the text matrices of a run's glyphs. The font's size takes the scale, so upright text needs no factors.
class GlyphPlacer {
public:
    // The length of the transformed y axis goes into the size, and only the rest into the matrix.
    // With 12 point text and a transform of {2.8346, 0, 0, -2.8346}, the size is 12 and the
    // factors are those of the identity, which lets beginLine() use the short "Td". A scale of 0
    // divides by zero here, but it also makes the size 0, so isVisible() has to be asked before
    // any matrix is used.
    explicit GlyphPlacer(const CodedRun& text) : text_(text) {
        const Matrix& toContent = text.toContent;
        const double scale = std::hypot(toContent.c, toContent.d), slant = text.run.slant ? GlyphRun::slanting : 0;
        size_ = text.size * graphics::millimetresPerPoint * scale;
        const Matrix turn{toContent.a / scale, toContent.b / scale, toContent.c / scale, toContent.d / scale};
        upright_ = Matrix{1, 0, slant, -1}.then(turn);  // a glyph's y grows upwards
    }

    double size() const { return size_; }
    bool isVisible() const { return size_ > smallestFactor && std::abs(upright_.determinant()) > smallestFactor; }

    Matrix matrixOf(std::size_t index) const {
        const Glyph& glyph = text_.run.glyphs[index];
        Point origin = text_.toContent({glyph.x, glyph.y});
        // Vertical text is placed by another origin of the glyph, given in thousandths of the
        // size. With {500, 880} at size 10 and upright factors, the place moves by 5 and 8.8
        // points.
        if (const auto& vertical = text_.codes[index].verticalOrigin) {
            origin.x += (vertical->x * upright_.a + vertical->y * upright_.c) * thousandth * size_;
            origin.y += (vertical->x * upright_.b + vertical->y * upright_.d) * thousandth * size_;
        }
        const double stretch = stretchOf(glyph, text_.codes[index]);
        return {upright_.a * stretch, upright_.b * stretch, upright_.c, upright_.d, origin.x, origin.y};
    }

    /// Also the way from one glyph to another must be writable.
    void requireWritableGlyphs() const {
        requireWritable(size_);
        for (std::size_t index = 0; index < text_.codes.size(); ++index) {
            const auto [a, b, c, d, x, y] = matrixOf(index);
            // Two places can be twice as far apart as either is from zero, so the doubled sum also
            // covers a "Td" between them.
            requireWritable(std::abs(a) + std::abs(b) + std::abs(c) + 2 * (std::abs(x) + std::abs(y)));
        }
    }

private:
    static constexpr double smallestFactor = 1e-6, narrowest = 1e-3;

    double stretchOf(const Glyph& glyph, const CodedGlyph& code) const {
        double stretch = code.isStretched ? 1 : glyph.stretch;
        // The width of the code is brought to millimetres, the unit of the advance: 500 at 12
        // points is 2.1167 mm, so an advance of 4.2333 mm stretches the glyph by 2. A code without
        // width keeps the stretch chosen above, as it can't be divided by.
        if (text_.fitsAdvances && code.width > 0) {
            stretch = glyph.advance / (code.width * thousandth * text_.size * graphics::millimetresPerPoint);
        }
        // A stretch of 0 would give a matrix without an inverse, which beginLine() needs.
        return std::abs(stretch) < narrowest ? narrowest : stretch;
    }

    const CodedRun& text_;
    double size_;
    Matrix upright_;
};

}  // namespace

TextWriter::TextWriter(CPdfPage& page)
    : page_(page), content_(page.directContent()), mode_(TextMode{page.state().renderingMode}) {
    const CPdfGState& state = page.state();
    // Spacing, scaling and rise would move glyphs away from the places computed here. They outlast
    // "ET", so the first text object resets them once for all that follow.
    resetsSpacing_ = state.charSpace != 0 || state.wordSpace != 0 || state.horizontalScaling != 100 || state.rise != 0;
}

void TextWriter::show(const CodedRun& text, TextMode mode) {
    const GlyphPlacer placer(text);
    if (!placer.isVisible()) return;
    placer.requireWritableGlyphs();

    if (!line_) beginText();
    if (std::exchange(mode_, mode) != mode) content_.integer(static_cast<std::int32_t>(mode)).write("Tr");
    // Must come after "BT" and "Tr": if either was written, the content no longer ends with the
    // last array, and a new one is begun.
    reopenArray();
    std::size_t leftInSpan = 0;
    for (std::size_t index = 0; index < text.codes.size(); ++index) {
        const CodedGlyph& glyph = text.codes[index];
        if (glyph.codeLength == 0) continue;
        if (glyph.spanLength > 0) {
            beginSpan(glyph.actualText);
            leftInSpan = glyph.spanLength;
        }
        setFont(glyph.font, placer.size());
        showGlyph(glyph, placer.matrixOf(index));
        if (leftInSpan > 0 && --leftInSpan == 0) {
            closeArray();
            content_.write("EMC");
        }
    }
    closeArray();
}

void TextWriter::beginText() {
    content_.write("BT");
    if (std::exchange(resetsSpacing_, false)) content_.write("0 Tc 0 Tw 100 Tz 0 Ts");
    // "BT" sets the text matrix to the identity, which is also what a new Line holds. The font and
    // mode survive from one text object to the next, so they are not forgotten here.
    line_.emplace();
}

void TextWriter::endText() {
    if (line_) content_.write("ET");
    line_.reset();
}

void TextWriter::setFont(Reference font, double size) {
    if (font == font_ && size == size_) return;
    closeArray();
    content_.name(page_.resources().nameOf(ResourceKind::font, font)).precise(size).write("Tf");
    font_ = font;
    size_ = size;
}

void TextWriter::showGlyph(const CodedGlyph& glyph, const Matrix& matrix) {
    const bool isVertical = glyph.verticalOrigin.has_value();
    Point place = line_->placeOf(matrix);
    if (!hasSameFactors(matrix, line_->matrix) || isVertical != line_->isVertical || !liesInLine(place)) {
        beginLine(matrix, isVertical);
        // The line begins at a rounded place, so the glyph may lie slightly off its start and has
        // to be measured again.
        place = line_->placeOf(matrix);
    }
    // Offsets too small to see are left alone. They don't add up, because `advance` follows the
    // viewer's place and not the wanted one.
    if (const double way = place.x - line_->advance; std::abs(way) * line_->widening > placeTolerance)
        moveAlongLine(way);
    openString();
    for (int byte = glyph.codeLength - 1; byte >= 0; --byte) {
        // The highest byte goes first: code 0x0123 with a length of 2 is written as 01, then 23.
        appendLiteralByte(content_.text(), static_cast<char>(glyph.code >> 8 * byte));
    }
    line_->advance += glyph.width * size_ * thousandth;
    ++line_->glyphCount;
}

Point TextWriter::Line::placeOf(const Matrix& glyph) const {
    const auto [x, y] = inverse({glyph.e, glyph.f});
    return isVertical ? Point{y, x} : Point{x, y};
}

bool TextWriter::liesInLine(Point place) const {
    return std::abs(place.y) <= placeTolerance && std::abs(place.x - line_->advance) <= longestMove * size_ &&
           line_->glyphCount < mostGlyphsInLine;
}

void TextWriter::beginLine(Matrix matrix, bool isVertical) {
    closeArray();
    matrix.e = asWritten(matrix.e);
    matrix.f = asWritten(matrix.f);
    if (hasSameFactors(matrix, {}) && hasSameFactors(line_->matrix, {})) {
        // "Td" counts from the start of the current line, not from its last glyph: from (72, 700)
        // to (72, 686) it is "0 -14 Td". Both starts are already rounded, so no error builds up
        // from line to line.
        content_.coordinate(matrix.e - line_->matrix.e).coordinate(matrix.f - line_->matrix.f).write("Td");
    } else {
        content_.matrix(matrix).write("Tm");
    }
    line_ = {matrix, matrix.inverse().value_or(Matrix{}), isVertical, isVertical ? 1 : std::hypot(matrix.a, matrix.b)};
}

/// A move is a whole number of thousandths of the size, unless the letters are so large that this would show.
void TextWriter::moveAlongLine(double way) {
    if (std::abs(way) > longestMove * size_) return;  // tiny letters, and the rounding of the line's start
    double step = size_ * thousandth, stepsPerUnit = 1;
    int decimals = 0;
    // At size 12 a step is 0.012 points and whole numbers do: a way of 3 points takes 250 steps.
    // At size 100 it would be 0.1 points, so a decimal is added.
    for (; step * line_->widening > placeTolerance && decimals < usualDecimals; ++decimals) {
        step /= 10;
        stepsPerUnit *= 10;
    }
    const double steps = std::round(way / step);
    closeString();
    // In "TJ" a positive number moves backwards, hence the sign. `advance` then grows by the
    // rounded way, as the viewer's place does.
    appendReal(content_.text(), -steps / stepsPerUnit, decimals);
    line_->advance += steps * step;
}

void TextWriter::beginSpan(std::string_view actualText) {
    closeArray();
    content_.name("Span");
    appendObject(content_.text(), CPdfDict{{"ActualText", textString(actualText)}}, {});
    content_.write("BDC");
}

void TextWriter::openString() {
    if (open_ == Open::string) return;
    content_.text() += open_ == Open::array ? "(" : "[(";
    open_ = Open::string;
}

void TextWriter::closeString() {
    // `open_` is never `array` here, since showGlyph() calls openString() right after each move.
    // If nothing is open, the array starts with the number.
    content_.text() += open_ == Open::string ? ')' : '[';
    open_ = Open::array;
}

void TextWriter::closeArray() {
    if (std::exchange(open_, Open::nothing) == Open::nothing) return;
    endOfArray_ = content_.text().append(arrayEnd).size();
}

/// Between runs the content is complete. When nothing has followed the last array, its end is taken back.
void TextWriter::reopenArray() {
    if (content_.text().size() != endOfArray_) return;
    content_.text().resize(endOfArray_ - arrayEnd.size());
    open_ = Open::string;
}

}  // namespace folioport::pdfwriter
