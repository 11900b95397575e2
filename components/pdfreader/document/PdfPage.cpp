/*
 * Picks a page's entries out of its dictionary and works out which part of the page a view shows.
 * sliceBox adds up the rotations and chooses the media or crop box; for a slice, sliceOf turns
 * device pixels into points and lays them on the page's axes. The result is in the page's own
 * coordinates, before any turn.
 */
#include "components/pdfreader/document/PdfPage.h"

#include <utility>

#include "components/pdfreader/document/PdfCatalog.h"

namespace folioport::pdfreader {
namespace {

/// Where a slice lies along one axis of the device, in points.
struct SliceSpan {
    double start;
    double end;

    // Backwards measures from the high end, yet keeps the lower value first: 50 to 150 within 0 to
    // 612 gives 462 to 562.
    std::pair<double, double> within(double low, double high, bool backwards) const {
        return backwards ? std::pair(high - end, high - start) : std::pair(low + start, low + end);
    }
};

SliceSpan sliceSpan(double start, double length, double resolution) {
    // At 144 dots per inch a dot is half a point, so 200 dots from dot 100 on span 50 to 150
    // points.
    const double pointsPerDot = graphics::pointsPerInch / resolution;
    return {pointsPerDot * start, pointsPerDot * (start + length)};
}

PdfRect sliceOf(const PdfRect& whole, const PageView& view, int rotation, bool yAxisDown) {
    const SliceSpan across = sliceSpan(view.slice->x, view.slice->width, view.horizontalResolution);
    const SliceSpan along = sliceSpan(view.slice->y, view.slice->height, view.verticalResolution);
    const bool acrossBackwards = rotation == 180 || rotation == 270;
    // Page coordinates grow upwards. On an upright page with the device's y axis down, the slice
    // is therefore measured from the top: 50 to 150 points of 792 become y 642 to 742.
    const bool alongBackwards = (rotation == 90 || rotation == 180) != yAxisDown;
    // After a quarter turn the device's horizontal axis runs along the page's y axis, so the two
    // spans change places.
    if (rotation == 90 || rotation == 270) {
        const auto [x1, x2] = along.within(whole.x1, whole.x2, alongBackwards);
        const auto [y1, y2] = across.within(whole.y1, whole.y2, acrossBackwards);
        return {x1, y1, x2, y2};
    }
    const auto [x1, x2] = across.within(whole.x1, whole.x2, acrossBackwards);
    const auto [y1, y2] = along.within(whole.y1, whole.y2, alongBackwards);
    return {x1, y1, x2, y2};
}

}  // namespace

const PdfObject& PdfPage::contents() const {
    const PdfObject& contents = attributes_.node().dictGet("Contents");
    return contents.isStream() || contents.isArray() ? contents : PdfObject::null();
}

const PdfObject& PdfPage::annotations() const {
    const PdfObject& annotations = attributes_.node().dictGet("Annots");
    return annotations.isArray() ? annotations : PdfObject::null();
}

PdfLinkList PdfPage::links(const PdfCatalog& catalog) const { return PdfLinkList(annotations(), catalog.baseURI()); }

DrawingBox PdfPage::sliceBox(const PageView& view, bool yAxisDown) const {
    constexpr int fullTurn = 360;
    // The remainder of a negative number is negative in C++, hence the added full turn: a view at
    // -90 of a page at 90 gives (-90 + 360 + 90) % 360 = 0.
    const int turn = (view.rotation % fullTurn + fullTurn + rotation()) % fullTurn;
    const PdfRect& whole = view.useMediaBox ? mediaBox() : cropBox();
    if (!view.slice || view.slice->width < 0 || view.slice->height < 0) {
        // The crop box needs no clipping to itself, so this matters just for the media box.
        return {whole, turn, view.crop && view.useMediaBox};
    }
    // A slice isn't limited to the box it is measured from, so it may need the clip even when that
    // is the crop box.
    return {sliceOf(whole, view, turn, yAxisDown), turn, view.crop};
}

}  // namespace folioport::pdfreader
