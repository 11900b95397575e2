/*
 * Sets up the sheet of a page: its size, its rotation and how it appears in a slide show. Sides go
 * into the page's width and height, the rest into its dictionary of extra entries. Numbers from
 * the caller pick rows of the tables here. Values are checked before the page is touched, so a
 * refused call changes nothing. The drawing operators share requireMode() as their check of the
 * graphics mode.
 */
#include "components/pdfwriter/calls/operators/CheckedPage.h"

#include <algorithm>
#include <optional>

#include "components/pdfwriter/file/choice.h"
#include "components/pdfwriter/file/tokens.h"

namespace folioport::pdfwriter {

namespace {

struct SheetSize {
    double width;
    double height;
};

constexpr SheetSize a4Sheet{595.276, 841.89};
// A row's position is the number SetSize() takes, so 0 is Letter and 3 is A4, and moving a row
// changes what callers get. Each row is higher than wide, which makes portrait the table's own
// direction.
constexpr SheetSize sheetSizes[] = {
    {612, 792},          // Letter
    {612, 1008},         // Legal
    {841.89, 1190.551},  // A3
    a4Sheet,             // A4
    {419.528, 595.276},  // A5
    {708.661, 1000.63},  // B4
    {498.898, 708.661},  // B5
    {522, 756},          // Executive
    {288, 432},          // 4 × 6 inches
    {288, 576},          // 4 × 8 inches
    {360, 504},          // 5 × 7 inches
    {297, 684},          // Comm10 envelope
};
constexpr std::int32_t portraitSheet = 0;
constexpr std::int32_t landscapeSheet = 1;

double checkedSide(double length) {
    require(within(length, CPdfPage::smallestSide, CPdfPage::largestSide), CPdfError::invalidPageSize);
    return length;
}

struct Transition {
    const char* style;
    // Optional because 0 is a direction too: row 0 writes "Di" 0, while row 4, a Split, has no
    // direction and writes no "Di".
    std::optional<int> direction;
    const char* dimension = nullptr;
    const char* motion = nullptr;
};

constexpr Transition transitions[] = {
    {"Wipe", 0},
    {"Wipe", 90},
    {"Wipe", 180},
    {"Wipe", 270},
    {"Split", {}, "H", "O"},
    {"Split", {}, "H", "I"},
    {"Split", {}, "V", "O"},
    {"Split", {}, "V", "I"},
    {"Box", {}, nullptr, "O"},
    {"Box", {}, nullptr, "I"},
    {"Blinds", {}, "H"},
    {"Blinds", {}, "V"},
    {"Dissolve"},
    {"Glitter", 0},
    {"Glitter", 270},
    {"Glitter", 315},
    {"R"},
};

CPdfDict transitionOf(std::int32_t kind, double seconds) {
    require(seconds >= 0 && isWritable(seconds), CPdfError::invalidTransitionTime);
    const Transition& transition = chosenRow(transitions, kind, CPdfError::invalidSlideShow);
    CPdfDict dictionary{{"Type", Name{"Trans"}}, {"D", seconds}, {"S", Name{transition.style}}};
    if (transition.direction) dictionary.Add("Di", *transition.direction);
    if (transition.dimension) dictionary.Add("Dm", Name{transition.dimension});
    if (transition.motion) dictionary.Add("M", Name{transition.motion});
    return dictionary;
}

}  // namespace

void CheckedPage::SetPageWidth(double width) { page_.width_ = checkedSide(width); }

void CheckedPage::SetPageHeight(double height) { page_.height_ = checkedSide(height); }

void CheckedPage::SetSize(std::int32_t size, std::int32_t direction) {
    const auto [width, height] = chosenRow(sheetSizes, size, CPdfError::invalidPageSize);
    // Both choices are settled before the first assignment. Size 3 with direction 1 gives 841.89 ×
    // 595.276.
    require(direction == portraitSheet || direction == landscapeSheet, CPdfError::invalidDirection);
    page_.width_ = width;
    page_.height_ = height;
    if (direction == landscapeSheet) std::swap(page_.width_, page_.height_);
}

// There is no upper bound: 450 is accepted and written as it is, while -90 and 45 are refused.
void CheckedPage::SetRotate(std::int32_t angle) {
    require(angle >= 0 && angle % 90 == 0, CPdfError::invalidRotation);
    page_.extras_.Add("Rotate", angle);
}

void CheckedPage::SetSlideShow(std::int32_t kind, double displayTime, double transitionTime) {
    require(displayTime >= 0 && isWritable(displayTime), CPdfError::invalidDisplayTime);
    // transitionOf() may throw, and then neither entry has been added yet.
    page_.extras_.Add("Trans", transitionOf(kind, transitionTime));
    page_.extras_.Add("Dur", displayTime);
}

void CheckedPage::requireMode(std::initializer_list<GraphicsMode> allowed) const {
    require(std::ranges::find(allowed, progress_.mode) != allowed.end(), CPdfError::invalidGraphicsMode);
}

}  // namespace folioport::pdfwriter
