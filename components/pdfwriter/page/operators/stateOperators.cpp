/*
 * Writes the operators for the graphics state, colours and images, and keeps states_ in step with
 * them. Each "q" pushes a copy of the last state and each "Q" drops one, so the last entry mirrors
 * what a reader of the file has at that point. Values are checked before their operator is
 * written, and the state is changed after it.
 */
#include <algorithm>

#include "components/pdfwriter/file/choice.h"
#include "components/pdfwriter/page/CPdfExtGState.h"
#include "components/pdfwriter/page/CPdfPage.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::int32_t deepestState = 28;
constexpr std::int32_t lastLineStyle = 2;
constexpr double longestDash = 100;
constexpr std::size_t mostDashes = 8;
constexpr double largestFlatness = 100;

}  // namespace

void CPdfPage::GSave() {
    requireMode({GraphicsMode::page});
    require(GetGStateDepth() < deepestState, CPdfError::stateLimit);
    content_.write("q");
    // The copy starts with all the values of the state it saves, as "q" does in the file.
    states_.push_back(state());
}

void CPdfPage::GRestore() {
    requireMode({GraphicsMode::page});
    // The last state belongs to the page itself; without it state() would have nothing to return.
    require(GetGStateDepth() > 1, CPdfError::noStateToRestore);
    content_.write("Q");
    states_.pop_back();
}

void CPdfPage::Concat(const Matrix& matrix) {
    requireMode({GraphicsMode::page});
    content_.matrix(matrix).write("cm");
    // The new matrix applies first, then the one so far. After a scaling by 2, a shift by 10 moves
    // the origin by 20 points.
    states_.back().matrix = matrix.then(state().matrix);
}

// A width of 0 is allowed: PDF takes it as the thinnest line of the device.
void CPdfPage::SetLineWidth(double width) { setState(&CPdfGState::lineWidth, width, width >= 0, "w"); }

void CPdfPage::SetLineCap(std::int32_t cap) { setState(&CPdfGState::lineCap, cap, within(cap, 0, lastLineStyle), "J"); }

void CPdfPage::SetLineJoin(std::int32_t join) {
    setState(&CPdfGState::lineJoin, join, within(join, 0, lastLineStyle), "j");
}

void CPdfPage::SetMiterLimit(double limit) { setState(&CPdfGState::miterLimit, limit, limit >= 1, "M"); }

void CPdfPage::SetFlat(double flatness) {
    setState(&CPdfGState::flatness, flatness, within(flatness, 0, largestFlatness), "i");
}

void CPdfPage::SetDash(std::span<const double> pattern, double phase) {
    requireMode({GraphicsMode::page, GraphicsMode::text});
    require(pattern.size() <= mostDashes, CPdfError::invalidParameter);
    for (const double length : pattern) require(within(length, 0, longestDash), CPdfError::outOfRange);
    // Without a pattern there is nothing to shift, so the phase has to be 0.
    require(pattern.empty() ? phase == 0 : phase >= 0, CPdfError::outOfRange);
    // The array is appended piece by piece, so the phase has to be checked before its bracket
    // opens; a refusal later would leave half a line in the content.
    requireWritable(phase);
    // PDF doesn't allow a pattern of zeros alone. {0, 0} is written as an empty array, a solid
    // line, and stored as such.
    if (std::ranges::all_of(pattern, [](double length) { return length == 0; })) pattern = {};

    content_.text() += '[';
    for (const double length : pattern) content_.real(length);
    content_.text() += "] ";
    content_.write({phase}, "d");
    states_.back().dash.assign(pattern.begin(), pattern.end());
    states_.back().dashPhase = phase;
}

void CPdfPage::SetExtGraphicsState(CPdfExtGState& extGState) {
    requireMode({GraphicsMode::page, GraphicsMode::text});
    // The values of this object aren't copied into the state, so state() doesn't show them.
    content_.name(resources_.nameOf(ResourceKind::extGState, extGState.use())).write("gs");
}

void CPdfPage::SetGrayStroke(double gray) { setColor(&CPdfGState::stroke, ColorSpace::gray, {gray}, "G"); }

void CPdfPage::SetGrayFill(double gray) { setColor(&CPdfGState::fill, ColorSpace::gray, {gray}, "g"); }

void CPdfPage::SetRGBStroke(double red, double green, double blue) {
    setColor(&CPdfGState::stroke, ColorSpace::rgb, {red, green, blue}, "RG");
}

void CPdfPage::SetRGBFill(double red, double green, double blue) {
    setColor(&CPdfGState::fill, ColorSpace::rgb, {red, green, blue}, "rg");
}

void CPdfPage::SetCMYKStroke(double cyan, double magenta, double yellow, double black) {
    setColor(&CPdfGState::stroke, ColorSpace::cmyk, {cyan, magenta, yellow, black}, "K");
}

void CPdfPage::SetCMYKFill(double cyan, double magenta, double yellow, double black) {
    setColor(&CPdfGState::fill, ColorSpace::cmyk, {cyan, magenta, yellow, black}, "k");
}

void CPdfPage::ExecuteXObject(Reference image) {
    requireMode({GraphicsMode::page});
    content_.name(resources_.nameOf(ResourceKind::xObject, image)).write("Do");
}

void CPdfPage::DrawImageAt(Reference image, double x, double y, double width, double height) {
    // Checked before GSave(), so that a refused number can't leave a "q" without its "Q".
    for (const double number : {x, y, width, height}) requireWritable(number);
    GSave();
    // An image fills the unit square. This matrix takes its corner (0, 0) to (x, y) and (1, 1) to
    // (x + width, y + height).
    Concat({width, 0, 0, height, x, y});
    ExecuteXObject(image);
    GRestore();
}

void CPdfPage::setColor(DeviceColor CPdfGState::*member, ColorSpace space, std::initializer_list<double> components,
                        std::string_view operatorName) {
    requireMode({GraphicsMode::page, GraphicsMode::text});
    for (const double component : components) require(within(component, 0, 1), CPdfError::outOfRange);
    content_.write(components, operatorName);
    // Components the space doesn't use stay 0, so comparing two colours compares equal values
    // there. Pure red is stored as 1, 0, 0, 0.
    DeviceColor color{space};
    std::ranges::copy(components, color.components.begin());
    states_.back().*member = color;
}

}  // namespace folioport::pdfwriter
