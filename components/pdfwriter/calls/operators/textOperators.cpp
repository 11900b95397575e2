/*
 * Writes text objects, the text state and the operators that show text. BeginText() opens the text
 * mode that moving and showing need, and EndText() leaves it; the state setters work on the page
 * as well. The text matrix holds the start of the current line, while the position runs on behind
 * the text shown. Moving operators go through beginLine() and showing ones through show(), which
 * keep the two up to date.
 */
#include "components/pdfwriter/calls/fonts/CPdfFont.h"
#include "components/pdfwriter/calls/operators/CheckedPage.h"
#include "components/pdfwriter/file/choice.h"

namespace folioport::pdfwriter {

namespace {

constexpr double largestFontSize = 300;
constexpr std::int32_t lastRenderingMode = 7;

// One range for character and word space, whether set alone or along with a line of text.
bool isSpacing(double space) { return within(space, -30, 300); }

}  // namespace

void CheckedPage::BeginText() {
    requireMode({GraphicsMode::page});
    content_.write("BT");
    progress_.mode = GraphicsMode::text;
    // PDF starts each text object with a fresh text matrix. Font and spacing belong to the
    // graphics state and carry over.
    progress_.textMatrix = {};
    progress_.position = {};
}

void CheckedPage::EndText() {
    requireMode({GraphicsMode::text});
    content_.write("ET");
    progress_.mode = GraphicsMode::page;
}

void CheckedPage::SetCharSpace(double space) { setState(&CPdfGState::charSpace, space, isSpacing(space), "Tc"); }

void CheckedPage::SetWordSpace(double space) { setState(&CPdfGState::wordSpace, space, isSpacing(space), "Tw"); }

void CheckedPage::SetHorizontalScaling(double percent) {
    setState(&CPdfGState::horizontalScaling, percent, true, "Tz");
}

// Has no range of its own, so negative leading is accepted too.
void CheckedPage::SetTextLeading(double leading) { setState(&CPdfGState::leading, leading, true, "TL"); }

void CheckedPage::SetTextRise(double rise) { setState(&CPdfGState::rise, rise, true, "Ts"); }

void CheckedPage::SetTextRenderingMode(std::int32_t mode) {
    setState(&CPdfGState::renderingMode, mode, within(mode, 0, lastRenderingMode), "Tr");
}

void CheckedPage::SetFontAndSizeToGState(CPdfFont& font, double size) {
    requireMode({GraphicsMode::page, GraphicsMode::text});
    require(within(size, 0, largestFontSize), CPdfError::invalidFontSize);
    content_.name(page_.resources().nameOf(ResourceKind::font, font.reference())).write({size}, "Tf");
    // The state keeps a pointer, so the font must outlive each state that was set or saved with
    // it.
    progress_.states.back().font = &font;
    progress_.states.back().fontSize = size;
}

void CheckedPage::MoveTextPos(Point offset) {
    requireMode({GraphicsMode::text});
    content_.write({offset.x, offset.y}, "Td");
    beginLine(offset);
}

void CheckedPage::MoveTextPos2(Point offset) {
    requireMode({GraphicsMode::text});
    content_.write({offset.x, offset.y}, "TD");
    beginLine(offset);
    // "TD" sets the leading itself, so no "TL" is written: an offset of (0, -14) gives 14, and
    // "T*" then moves down as far again.
    progress_.states.back().leading = -offset.y;
}

void CheckedPage::SetTextMatrix(const Matrix& matrix) {
    requireMode({GraphicsMode::text});
    // The second pair admits quarter turns, such as {0, 1, -1, 0, x, y}, where a and d are 0.
    require((matrix.a != 0 && matrix.d != 0) || (matrix.b != 0 && matrix.c != 0), CPdfError::invalidParameter);
    content_.matrix(matrix).write("Tm");
    progress_.textMatrix = matrix;
    // Maps the origin through the new matrix, which puts the position at its e and f.
    beginLine({});
}

void CheckedPage::MoveToNextLine() {
    requireMode({GraphicsMode::text});
    content_.write("T*");
    beginLine({0, -state().leading});
}

void CheckedPage::ShowText(std::string_view codes) {
    requireMode({GraphicsMode::text});
    if (codes.empty()) return;
    requireShowable(codes);
    show(codes, "Tj");
}

void CheckedPage::ShowTextNextLine(std::string_view codes) {
    requireMode({GraphicsMode::text});
    requireShowable(codes);
    if (codes.empty()) return MoveToNextLine();
    // The operator moves down before it shows, so this comes first; afterwards it would overwrite
    // the position that show() has advanced.
    beginLine({0, -state().leading});
    show(codes, "'");
}

void CheckedPage::ShowTextNextLineEx(double wordSpace, double charSpace, std::string_view codes) {
    requireMode({GraphicsMode::text});
    require(isSpacing(wordSpace) && isSpacing(charSpace), CPdfError::outOfRange);
    requireShowable(codes);
    if (codes.empty()) return MoveToNextLine();
    // The operator takes word space first and character space second. Both stay set after it, so
    // the state records them, and does so before show() measures the text with them.
    content_.real(wordSpace).real(charSpace);
    progress_.states.back().wordSpace = wordSpace;
    progress_.states.back().charSpace = charSpace;
    beginLine({0, -state().leading});
    show(codes, "\"");
}

const CPdfFont& CheckedPage::font() const {
    require(state().font, CPdfError::pageFontNotFound);
    return *state().font;
}

void CheckedPage::requireShowable(std::string_view codes) const {
    require(state().font, CPdfError::pageFontNotFound);
    require(codes.size() <= CPdfFont::longestText, CPdfError::stringOutOfRange);
}

void CheckedPage::beginLine(Point offset) {
    // Uses the old e and f, so it must come before they are replaced. Scaled by 2 at (100, 700),
    // an offset of (0, -12) leads to (100, 676).
    progress_.position = progress_.textMatrix(offset);
    progress_.textMatrix.e = progress_.position.x;
    progress_.textMatrix.f = progress_.position.y;
}

void CheckedPage::show(std::string_view codes, std::string_view operatorName) {
    // Measured before anything is appended, so that a failure leaves no string without its
    // operator.
    const double width = GetTextWidth(codes);
    (font().isComposite() ? appendHexString : appendLiteralString)(content_.text(), codes);
    content_.write(operatorName);
    // The width lies along the baseline: with a = 0 and b = 1, 30 points go into y. The matrix
    // itself stays at the start of the line, from which the next one is counted.
    progress_.position.x += width * progress_.textMatrix.a;
    progress_.position.y += width * progress_.textMatrix.b;
}

}  // namespace folioport::pdfwriter
