/*
 * Writes text objects, the text state and strings, and works out where the next glyph will stand.
 * BeginText() resets textMatrix_ and position_; each move to a line goes through beginLine(), and
 * show() then advances position_ alone. Font, spacing and leading belong to the graphics state
 * instead, so they outlast EndText() and are saved and restored with it.
 */
#include "components/pdfwriter/file/choice.h"
#include "components/pdfwriter/fonts/CPdfFont.h"
#include "components/pdfwriter/page/CPdfPage.h"

namespace folioport::pdfwriter {

namespace {

constexpr double largestFontSize = 300;
constexpr std::int32_t lastRenderingMode = 7;

bool isSpacing(double space) { return within(space, -30, 300); }

}  // namespace

void CPdfPage::BeginText() {
    // Text objects can't be nested or begun within a path. As GSave() and GRestore() need the page
    // mode too, neither can fall inside one.
    requireMode({GraphicsMode::page});
    content_.write("BT");
    mode_ = GraphicsMode::text;
    textMatrix_ = {};
    position_ = {};
}

void CPdfPage::EndText() {
    requireMode({GraphicsMode::text});
    content_.write("ET");
    mode_ = GraphicsMode::page;
}

void CPdfPage::SetCharSpace(double space) { setState(&CPdfGState::charSpace, space, isSpacing(space), "Tc"); }

void CPdfPage::SetWordSpace(double space) { setState(&CPdfGState::wordSpace, space, isSpacing(space), "Tw"); }

void CPdfPage::SetHorizontalScaling(double percent) { setState(&CPdfGState::horizontalScaling, percent, true, "Tz"); }

void CPdfPage::SetTextLeading(double leading) { setState(&CPdfGState::leading, leading, true, "TL"); }

void CPdfPage::SetTextRise(double rise) { setState(&CPdfGState::rise, rise, true, "Ts"); }

void CPdfPage::SetTextRenderingMode(std::int32_t mode) {
    setState(&CPdfGState::renderingMode, mode, within(mode, 0, lastRenderingMode), "Tr");
}

void CPdfPage::SetFontAndSizeToGState(CPdfFont& font, double size) {
    requireMode({GraphicsMode::page, GraphicsMode::text});
    require(within(size, 0, largestFontSize), CPdfError::invalidFontSize);
    content_.name(resources_.nameOf(ResourceKind::font, font.reference())).write({size}, "Tf");
    // Only a pointer is kept: the font must live as long as a state that names it.
    states_.back().font = &font;
    states_.back().fontSize = size;
}

void CPdfPage::MoveTextPos(Point offset) {
    requireMode({GraphicsMode::text});
    content_.write({offset.x, offset.y}, "Td");
    beginLine(offset);
}

void CPdfPage::MoveTextPos2(Point offset) {
    requireMode({GraphicsMode::text});
    content_.write({offset.x, offset.y}, "TD");
    beginLine(offset);
    // "TD" also sets the leading: an offset of -14 makes it 14, which MoveToNextLine() then uses.
    states_.back().leading = -offset.y;
}

void CPdfPage::SetTextMatrix(const Matrix& matrix) {
    requireMode({GraphicsMode::text});
    // One diagonal must be free of zeros. A quarter turn passes with a and d at 0, as b and c are
    // 1 and -1.
    require((matrix.a != 0 && matrix.d != 0) || (matrix.b != 0 && matrix.c != 0), CPdfError::invalidParameter);
    content_.matrix(matrix).write("Tm");
    textMatrix_ = matrix;
    beginLine({});
}

void CPdfPage::MoveToNextLine() {
    requireMode({GraphicsMode::text});
    content_.write("T*");
    beginLine({0, -state().leading});
}

void CPdfPage::ShowText(std::string_view codes) {
    requireMode({GraphicsMode::text});
    // An empty string needs no font here, unlike in the two methods that begin a new line.
    if (codes.empty()) return;
    requireShowable(codes);
    show(codes, "Tj");
}

void CPdfPage::ShowTextNextLine(std::string_view codes) {
    requireMode({GraphicsMode::text});
    requireShowable(codes);
    // The move to the next line still has to happen, so "T*" stands in for the operator that does
    // both.
    if (codes.empty()) return MoveToNextLine();
    beginLine({0, -state().leading});
    show(codes, "'");
}

void CPdfPage::ShowTextNextLineEx(double wordSpace, double charSpace, std::string_view codes) {
    requireMode({GraphicsMode::text});
    require(isSpacing(wordSpace) && isSpacing(charSpace), CPdfError::outOfRange);
    requireShowable(codes);
    // Without a string the spacings are neither written nor stored.
    if (codes.empty()) return MoveToNextLine();
    content_.real(wordSpace).real(charSpace);
    // The operator applies both spacings to this string and keeps them for later ones, so they are
    // stored before show() measures it.
    states_.back().wordSpace = wordSpace;
    states_.back().charSpace = charSpace;
    beginLine({0, -state().leading});
    show(codes, "\"");
}

const CPdfFont& CPdfPage::font() const {
    require(state().font, CPdfError::pageFontNotFound);
    return *state().font;
}

void CPdfPage::requireShowable(std::string_view codes) const {
    require(state().font, CPdfError::pageFontNotFound);
    require(codes.size() <= CPdfFont::longestText, CPdfError::stringOutOfRange);
}

void CPdfPage::beginLine(Point offset) {
    // The offset counts in the units of the line's matrix. With a scaling of 2 and a line start at
    // (100, 700), an offset of (0, -14) leads to (100, 672).
    position_ = textMatrix_(offset);
    textMatrix_.e = position_.x;
    textMatrix_.f = position_.y;
}

void CPdfPage::show(std::string_view codes, std::string_view operatorName) {
    const double width = GetTextWidth(codes);
    (font().isComposite() ? appendHexString : appendLiteralString)(content_.text(), codes);
    content_.write(operatorName);
    // Moves along the baseline: a width of 50 with a = 2 and b = 0 adds 100 to x. textMatrix_
    // stays, since the next line is measured from this one's start.
    position_.x += width * textMatrix_.a;
    position_.y += width * textMatrix_.b;
}

}  // namespace folioport::pdfwriter
