/*
 * Changes the graphics state of a page and draws images. An operator checks its arguments, writes
 * itself to the content and then records the new value in the topmost entry of the state stack, so
 * that later calls can read it back. Plain numbers go through setState() and colours through
 * setColor(). GSave() and GRestore() push and pop that stack in step with "q" and "Q".
 */
#include <algorithm>

#include "components/pdfwriter/calls/operators/CPdfExtGState.h"
#include "components/pdfwriter/calls/operators/CheckedPage.h"
#include "components/pdfwriter/file/choice.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::int32_t deepestState = 28;
constexpr std::int32_t lastLineStyle = 2;
constexpr double longestDash = 100;
constexpr std::size_t mostDashes = 8;
constexpr double largestFlatness = 100;

}  // namespace

void CheckedPage::GSave() {
    requireMode({GraphicsMode::page});
    // The depth counts the state at the bottom too, so a page that starts with one state has room
    // for 27 open saves.
    require(GetGStateDepth() < deepestState, CPdfError::stateLimit);
    content_.write("q");
    progress_.states.push_back(state());
}

void CheckedPage::GRestore() {
    requireMode({GraphicsMode::page});
    // The bottom state is never popped, as the setters write to the last entry without looking
    // whether there is one.
    require(GetGStateDepth() > 1, CPdfError::noStateToRestore);
    content_.write("Q");
    progress_.states.pop_back();
}

void CheckedPage::Concat(const Matrix& matrix) {
    requireMode({GraphicsMode::page});
    content_.matrix(matrix).write("cm");
    // The new matrix acts on a point before the old one, as "cm" defines it. After scaling by 2, a
    // shift by 10 moves the origin by 20.
    progress_.states.back().matrix = matrix.then(state().matrix);
}

void CheckedPage::SetLineWidth(double width) { setState(&CPdfGState::lineWidth, width, width >= 0, "w"); }

void CheckedPage::SetLineCap(std::int32_t cap) {
    setState(&CPdfGState::lineCap, cap, within(cap, 0, lastLineStyle), "J");
}

void CheckedPage::SetLineJoin(std::int32_t join) {
    setState(&CPdfGState::lineJoin, join, within(join, 0, lastLineStyle), "j");
}

void CheckedPage::SetMiterLimit(double limit) { setState(&CPdfGState::miterLimit, limit, limit >= 1, "M"); }

void CheckedPage::SetFlat(double flatness) {
    setState(&CPdfGState::flatness, flatness, within(flatness, 0, largestFlatness), "i");
}

void CheckedPage::SetDash(std::span<const double> pattern, double phase) {
    requireMode({GraphicsMode::page, GraphicsMode::text});
    require(pattern.size() <= mostDashes, CPdfError::invalidParameter);
    for (const double length : pattern) require(within(length, 0, longestDash), CPdfError::outOfRange);
    // A solid line has nothing to start within, so an empty pattern allows no phase but 0.
    require(pattern.empty() ? phase == 0 : phase >= 0, CPdfError::outOfRange);
    // The array below is written piece by piece, so whatever may be refused has to be refused
    // before its bracket is opened.
    requireWritable(phase);
    // PDF doesn't allow a pattern made only of zeros, so {0, 0} is written as an empty array,
    // which is a solid line.
    if (std::ranges::all_of(pattern, [](double length) { return length == 0; })) pattern = {};

    content_.text() += '[';
    for (const double length : pattern) content_.real(length);
    content_.text() += "] ";
    content_.write({phase}, "d");
    // The span only views the caller's numbers, so the state takes a copy.
    progress_.states.back().dash.assign(pattern.begin(), pattern.end());
    progress_.states.back().dashPhase = phase;
}

void CheckedPage::SetExtGraphicsState(CPdfExtGState& extGState) {
    requireMode({GraphicsMode::page, GraphicsMode::text});
    // use() fixes the values of the object for good, which is why the mode is checked first: a
    // refused call leaves it open to change.
    content_.name(page_.resources().nameOf(ResourceKind::extGState, extGState.use())).write("gs");
}

void CheckedPage::SetGrayStroke(double gray) { setColor(&CPdfGState::stroke, ColorSpace::gray, {gray}, "G"); }

void CheckedPage::SetGrayFill(double gray) { setColor(&CPdfGState::fill, ColorSpace::gray, {gray}, "g"); }

void CheckedPage::SetRGBStroke(double red, double green, double blue) {
    setColor(&CPdfGState::stroke, ColorSpace::rgb, {red, green, blue}, "RG");
}

void CheckedPage::SetRGBFill(double red, double green, double blue) {
    setColor(&CPdfGState::fill, ColorSpace::rgb, {red, green, blue}, "rg");
}

void CheckedPage::SetCMYKStroke(double cyan, double magenta, double yellow, double black) {
    setColor(&CPdfGState::stroke, ColorSpace::cmyk, {cyan, magenta, yellow, black}, "K");
}

void CheckedPage::SetCMYKFill(double cyan, double magenta, double yellow, double black) {
    setColor(&CPdfGState::fill, ColorSpace::cmyk, {cyan, magenta, yellow, black}, "k");
}

void CheckedPage::ExecuteXObject(Reference image) {
    requireMode({GraphicsMode::page});
    content_.name(page_.resources().nameOf(ResourceKind::xObject, image)).write("Do");
}

void CheckedPage::DrawImageAt(Reference image, double x, double y, double width, double height) {
    // Checked before GSave(), as a failure in Concat() would leave a saved state behind.
    for (const double number : {x, y, width, height}) requireWritable(number);
    GSave();
    // An image fills the unit square. At (10, 20) with a size of 200 × 100, its corner (1, 1)
    // lands on (210, 120).
    Concat({width, 0, 0, height, x, y});
    ExecuteXObject(image);
    GRestore();
}

void CheckedPage::setColor(DeviceColor CPdfGState::*member, ColorSpace space, std::initializer_list<double> components,
                           std::string_view operatorName) {
    requireMode({GraphicsMode::page, GraphicsMode::text});
    // All components are checked before any is written; they are shares from 0 to 1, not bytes.
    for (const double component : components) require(within(component, 0, 1), CPdfError::outOfRange);
    content_.write(components, operatorName);
    DeviceColor color{space};
    std::ranges::copy(components, color.components.begin());
    progress_.states.back().*member = color;
}

}  // namespace folioport::pdfwriter
