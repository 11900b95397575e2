#include "components/html/css/properties/isOutOfSight.h"

#include <algorithm>

#include "components/html/css/syntax/GivenLength.h"

namespace folioport::html {

namespace {

/// Whether a block is a pixel wide or high at most. What is kept inside by padding is seen, as films often are.
bool isFolded(const ComputedStyle& style) {
    const auto isNothing = [&](const Length& extent, Side near, Side far) {
        if (extent.unit != Length::Unit::points) return false;
        const double padding = style.padding[near].resolve(windowWidth) + style.padding[far].resolve(windowWidth);
        return extent.value + padding <= pointsPerCssPixel;
    };
    const bool isLifted = style.position == Position::absolute || style.position == Position::fixed;
    const bool isBlock = style.display == Display::block || style.arrangesItems() || style.display == Display::listItem;
    if (!style.hidesOverflow || !(isLifted || isBlock)) return false;
    if (isLifted && isNothing(style.width, leftSide, rightSide)) return true;
    // The parts of a flex box take what room there is, whatever height they begin with.
    const bool mayGrow = !isLifted && style.parent->arrangesItems();
    return style.minHeight.value <= 0 && (isNothing(style.maxHeight, topSide, bottomSide) ||
                                          (!mayGrow && isNothing(style.height, topSide, bottomSide)));
}

/// Nobody knows where an element's surroundings stand, so it counts only when it is further away than the window is
/// wide. One that is fixed stands in the window itself.
bool isMovedAway(const ComputedStyle& style) {
    const auto isAway = [&](Side side, const Length& extent) {
        const double own = extent.isAutomatic() ? windowWidth : extent.resolve(windowWidth);
        const double least = style.position == Position::fixed ? own : std::max<double>(own, windowWidth);
        return least > 0 && style.offset[side].resolve(windowWidth) <= -least;
    };
    return style.position != Position::usual && (isAway(leftSide, style.width) || isAway(rightSide, style.width) ||
                                                 isAway(topSide, style.height) || isAway(bottomSide, style.height));
}

}  // namespace

bool isOutOfSight(const ComputedStyle& style) { return isFolded(style) || isMovedAway(style); }

}  // namespace folioport::html
