/*
 * Works out where text can stand beside floats. For a band, the strip that a line would fill, each
 * float that reaches into it gives the stretch it takes; this is widened to the sides where text
 * is barred, and the gaps between are free. If they are too narrow, nextChange tells how far down
 * to try again. add keeps out floats that wrap no text, and freeStretches and nextChange rely on
 * that.
 */
#include "components/layout/flow/Exclusions.h"

#include <algorithm>

#include "components/layout/tree/Drawing.h"

namespace folioport::layout {
namespace {

constexpr Length narrowestStretch = points(18);

// Fewer than three corners enclose nothing, so such a float is treated as a rectangle.
bool followsPolygon(const Float& source) { return source.wrap == Float::Wrap::tight && source.polygon.size() > 2; }

Sides<Length> clearanceOf(const Float& source) {
    Sides<Length> sides = source.distances;
    const auto* drawing = std::get_if<std::shared_ptr<const Drawing>>(&source.content);
    // The effect extent counts only for a drawing that is wrapped as a rectangle; a polygon or a
    // frame has just its distances.
    if (!drawing || followsPolygon(source)) return sides;
    const Sides<Length>& effects = (*drawing)->effectExtent;
    return {sides.top + effects.top, sides.right + effects.right, sides.bottom + effects.bottom,
            sides.left + effects.left};
}

Rect withClearance(const PlacedFloat& placed) {
    const Sides<Length> sides = clearanceOf(*placed.source);
    const Rect& rect = placed.rect;
    return {rect.x - sides.left, rect.y - sides.top, rect.width + sides.left + sides.right,
            rect.height + sides.top + sides.bottom};
}

/// How far the polygon's edges reach to both sides between two heights, all in shares of the float's size.
std::optional<std::pair<double, double>> polygonExtent(const std::vector<Float::Corner>& polygon, double top,
                                                       double bottom) {
    double left = HUGE_VAL, right = -HUGE_VAL;
    // Beginning with the last corner brings in the edge that closes the polygon.
    Float::Corner from = polygon.back();
    for (const Float::Corner& to : polygon) {
        if (std::max(from.y, to.y) >= top && std::min(from.y, to.y) <= bottom) {
            for (const Float::Corner& end : {from, to}) {
                const double y = std::clamp(end.y, top, bottom);
                // Cuts the edge at the band: from (0, 0) to (1, 1) with a band of 0.25 to 0.5, the
                // ends become 0.25 and 0.5. A level edge inside the band is never clamped, so
                // nothing is divided by zero.
                const double x = y == end.y ? end.x : from.x + (to.x - from.x) * (y - from.y) / (to.y - from.y);
                left = std::min(left, x);
                right = std::max(right, x);
            }
        }
        from = to;
    }
    return left <= right ? std::optional(std::pair(left, right)) : std::nullopt;
}

/// What the float itself takes of a band.
std::optional<Stretch> takenOf(const PlacedFloat& placed, const Rect& band) {
    const Rect outer = withClearance(placed), &rect = placed.rect;
    if (!outer.overlaps(band)) return std::nullopt;
    if (!followsPolygon(*placed.source) || rect.height <= 0) return Stretch{outer.x, outer.right()};

    const Sides<Length>& distances = placed.source->distances;
    const auto share = [&](Length y) { return static_cast<double>(y - rect.y) / rect.height; };
    // The band grows instead of the polygon. With a float 1000 high at 0, a band from 400 to 600
    // and distances of 100, the shares are 0.3 and 0.7.
    const auto extent =
        polygonExtent(placed.source->polygon, share(band.y - distances.bottom), share(band.bottom() + distances.top));
    if (!extent) return std::nullopt;
    // A stray corner can reach at most one width beyond either side of the float.
    const auto place = [&](double x) { return rect.x + std::llround(std::clamp(x, -1.0, 2.0) * rect.width); };
    return Stretch{place(extent->first) - distances.left, place(extent->second) + distances.right};
}

/// The same with the sides on which no text may stand.
Stretch barredOf(const Float& source, Stretch taken, const Rect& band) {
    if (source.wrap == Float::Wrap::topAndBottom) return {band.x, band.right()};
    Float::Side side = source.side;
    if (side == Float::Side::largest) {
        // In a band from 0 to 1000 with 300 to 500 taken, the right side has more room, so text
        // goes there and 0 to 500 is barred. Equal room goes to the right too.
        side = taken.left - band.x > band.right() - taken.right ? Float::Side::left : Float::Side::right;
    }
    return {side == Float::Side::right ? band.x : taken.left, side == Float::Side::left ? band.right() : taken.right};
}

}  // namespace

bool wrapsTextIn(const PlacedFloat& placed, const Rect& area) {
    return placed.source->wrap != Float::Wrap::none && takenOf(placed, area);
}

bool Exclusions::add(const PlacedFloat& placed) {
    if (placed.source->wrap == Float::Wrap::none || find(*placed.source)) return false;
    floats_.push_back(placed);
    return true;
}

const PlacedFloat* Exclusions::find(const Float& source) const {
    const auto found = std::ranges::find(floats_, &source, &PlacedFloat::source);
    return found == floats_.end() ? nullptr : &*found;
}

Exclusions Exclusions::movedBy(Length dx, Length dy) const {
    Exclusions moved = *this;
    for (PlacedFloat& placed : moved.floats_) placed.rect = placed.rect.movedBy(dx, dy);
    return moved;
}

// Floats are only ever added at the back, so the first ones are an earlier state. The count must
// not exceed the number held.
Exclusions Exclusions::first(std::size_t count) const {
    Exclusions earlier;
    earlier.floats_.assign(floats_.begin(), floats_.begin() + static_cast<std::ptrdiff_t>(count));
    return earlier;
}

std::optional<std::vector<Stretch>> Exclusions::freeStretches(const Rect& band) const {
    std::vector<Stretch> barred;
    for (const PlacedFloat& placed : floats_) {
        if (const auto taken = takenOf(placed, band)) barred.push_back(barredOf(*placed.source, *taken, band));
    }
    if (barred.empty()) return std::nullopt;
    std::ranges::sort(barred, {}, &Stretch::left);
    // An empty stretch at the right edge lets the loop close the last gap like the others.
    barred.push_back({band.right(), band.right()});

    std::vector<Stretch> free;
    Length left = band.x;
    for (const Stretch& next : barred) {
        const Length right = std::min(next.left, band.right());
        if (right - left >= narrowestStretch) free.push_back({left, right});
        // A stretch may end inside an earlier one. With 100 to 300 and 150 to 200 points barred in
        // a band of 500, this keeps 300, and the free ones are 0 to 100 and 300 to 500.
        left = std::max(left, next.right);
    }
    return free;
}

bool Exclusions::touches(const Rect& area) const {
    return std::ranges::any_of(floats_, [&](const PlacedFloat& placed) { return wrapsTextIn(placed, area); });
}

Length Exclusions::nextChange(const Rect& band) const {
    constexpr Length leastPolygonStep = points(2);
    Length next = unbounded;
    for (const PlacedFloat& placed : floats_) {
        if (!takenOf(placed, band)) continue;
        next = std::min(next, withClearance(placed).bottom());
        // A polygon may leave more room at any height, so the next try is one band lower, and at
        // least 2 points, so that a band without height moves on too.
        if (followsPolygon(*placed.source)) next = std::min(next, band.y + std::max(band.height, leastPolygonStep));
    }
    // The band's own top means that no float is in the way, so going down gains nothing.
    return next == unbounded ? band.y : next;
}

}  // namespace folioport::layout
