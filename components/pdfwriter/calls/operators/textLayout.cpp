/*
 * Measures text and places it at a point or in a box. TextRect() lets the font decide how many
 * codes fit a line, sets the spacing, and shows the line by way of the text operators, which move
 * the text matrix down. That matrix then tells whether another line has room. Character space
 * changed for justifying is put back at the end, while a leading that had to be chosen stays in
 * the state.
 */
#include "components/pdfwriter/calls/fonts/CPdfFont.h"
#include "components/pdfwriter/calls/operators/CheckedPage.h"

namespace folioport::pdfwriter {

namespace {

constexpr double fontUnitsInEm = 1000;

/// Line ends and tabs have no glyph to show.
std::string_view withoutLineEnd(const CPdfFont& font, std::string_view line) {
    // The loop stops at an encoded space, so "abc", a space and a line end keep the space, which
    // can be shown.
    const std::string blank = font.encode(" ");
    while (!line.empty() && font.isBlank(line.back()) && !line.ends_with(blank)) line.remove_suffix(1);
    return line;
}

/// The space behind each character that spreads `room` over a line; a blank at its end hangs over.
double justifyingSpace(const CPdfFont& font, std::string_view line, double room) {
    // The line must not be empty. "ab cd " counts as 5 without its last blank and has 4 gaps, so
    // 12 points of room give 3 each. Fewer than two characters have no gap to widen.
    const std::size_t count = line.size() - font.isBlank(line.back());
    return count < 2 ? 0 : room / (count - 1);
}

}  // namespace

double CheckedPage::GetTextWidth(std::string_view codes) const {
    // Empty text needs no font.
    if (codes.empty()) return 0;
    const TextExtent extent = font().TextWidth(codes);
    // Glyph widths are thousandths of the font size: 2500 at size 12 are 30 points. Five
    // characters spaced by 1 and one blank by 2 make it 37.
    return extent.width * state().fontSize / fontUnitsInEm + extent.characters * state().charSpace +
           extent.spaces * state().wordSpace;
}

TextFit CheckedPage::MeasureText(std::string_view codes, double width, bool wordWrap) const {
    if (codes.empty()) return {};
    return font().MeasureText(codes, width, {state().fontSize, state().charSpace, state().wordSpace}, wordWrap);
}

void CheckedPage::TextOut(Point start, std::string_view codes) {
    requireMode({GraphicsMode::text});
    // Refuses the text before the line moves.
    if (!codes.empty()) requireShowable(codes);
    MoveTextPos(offsetTo(start));
    ShowText(codes);
}

std::size_t CheckedPage::TextRect(const PdfBox& box, std::string_view codes, TextAlignment alignment) {
    requireMode({GraphicsMode::text});
    requireShowable(codes);
    for (const double edge : {box.left, box.bottom, box.right, box.top}) requireWritable(edge);
    if (codes.empty()) return 0;

    const PdfBox glyphs = font().GetFontBBox();
    const double scale = state().fontSize / fontUnitsInEm;
    const double leading = state().leading != 0 ? state().leading : (glyphs.top - glyphs.bottom) * scale;
    // Each line is shown with an operator that first moves down.
    MoveTextPos(offsetTo({box.left, box.top - glyphs.top * scale + leading}));
    if (leading != state().leading) SetTextLeading(leading);

    const double charSpace = state().charSpace;
    const bool justify = alignment == TextAlignment::justify;
    // Justified lines are measured without character space, as their spacing is worked out afresh
    // from the room left over.
    const TextSpacing spacing{state().fontSize, justify ? 0 : charSpace, state().wordSpace};
    const double width = box.right - box.left;
    std::string_view rest = codes;
    do {
        const TextFit fit = font().MeasureText(rest, width, spacing, true);
        // Not even one code fits, so the rest would never get shorter and the loop never end.
        if (fit.length == 0) break;
        const std::string_view line = rest.substr(0, fit.length);
        rest.remove_prefix(fit.length);
        // The last line isn't spread; it gets the character space the caller had set.
        if (justify) spaceCharacters(rest.empty() ? charSpace : justifyingSpace(font(), line, width - fit.width));
        showAlignedLine(withoutLineEnd(font(), line), alignment, width - fit.width);
    } while (!rest.empty() && progress_.textMatrix.f - leading >= box.bottom - glyphs.bottom * scale);
    spaceCharacters(charSpace);
    return codes.size() - rest.size();
}

Point CheckedPage::offsetTo(Point place) const {
    // "Td" counts in text space. Under a matrix that scales by 2 and starts at (100, 100), the
    // place (120, 100) is the offset (10, 0). SetTextMatrix() lets some matrices without an
    // inverse through, so this can fail.
    const std::optional<Matrix> toText = progress_.textMatrix.inverse();
    require(toText.has_value(), CPdfError::invalidParameter);
    return (*toText)(place);
}

void CheckedPage::spaceCharacters(double space) {
    if (space != state().charSpace) setState(&CPdfGState::charSpace, space, true, "Tc");
}

void CheckedPage::showAlignedLine(std::string_view codes, TextAlignment alignment, double room) {
    const double indent = alignment == TextAlignment::right ? room : alignment == TextAlignment::centre ? room / 2 : 0;
    if (indent != 0) MoveTextPos({indent, 0});
    ShowTextNextLine(codes);
    // Takes the indent back, so that the next line starts from the left edge again.
    if (indent != 0) MoveTextPos({-indent, 0});
}

}  // namespace folioport::pdfwriter
