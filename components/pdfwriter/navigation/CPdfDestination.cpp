/*
 * Holds a view as a name and its lengths, and writes it as a PDF array once the page can be found.
 * The view's setters go through setView, which checks the lengths and clears an earlier aim.
 * Lengths are divided by the page's user unit on writing, so 100 becomes 50 when the unit is 2.
 */
#include "components/pdfwriter/navigation/CPdfDestination.h"

#include <algorithm>

#include "components/pdfwriter/file/choice.h"

namespace folioport::pdfwriter {

namespace {

constexpr double smallestZoom = 0.08;
constexpr double largestZoom = 32;
constexpr std::string_view viewOfPlace = "XYZ";

}  // namespace

void CPdfDestination::SetXYZ(double left, double top, double zoom) {
    require(left >= 0 && top >= 0, CPdfError::invalidParameter);
    setView(viewOfPlace, {left, top});
    // In PDF, a zoom of 0 tells the viewer to keep its own.
    zoom_ = within(zoom, smallestZoom, largestZoom) ? zoom : 0;
}

void CPdfDestination::aimAt(Point place) {
    setView(viewOfPlace, {place.x, place.y});
    zoom_ = 0;
    // Must come after setView, which clears it.
    aimed_ = true;
}

std::optional<CPdfArray> CPdfDestination::resolve(const PageTree& pages) const {
    const CPdfPage* page = page_.find(pages);
    if (!page) return std::nullopt;
    std::vector<double> lengths = lengths_;
    if (aimed_) {
        // Clamping waits until here because it needs the page's size, and the height must be
        // turned around before it is clamped.
        lengths = {std::clamp(lengths_[0], 0.0, page->GetWidth()),
                   std::clamp(page_.fromBottom(lengths_[1], *page), 0.0, page->GetHeight())};
    }
    CPdfArray array{page->reference(), Name{std::string(view_)}};
    for (const double length : lengths) array.push_back(length / page->userUnit());
    // The zoom is no length, so it is added after the loop and isn't divided by the unit.
    if (view_ == viewOfPlace) array.push_back(zoom_);
    return array;
}

void CPdfDestination::setView(std::string_view view, std::vector<double> lengths) {
    for (const double length : lengths) requireWritable(length);
    view_ = view;
    lengths_ = std::move(lengths);
    aimed_ = false;
}

}  // namespace folioport::pdfwriter
