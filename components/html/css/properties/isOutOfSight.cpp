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
    const bool isBlock = style.isBlock() || style.arrangesItems() || style.display == Display::listItem;
    if (!style.hidesOverflow || !(isLifted || isBlock)) return false;
    if (isLifted && isNothing(style.width, leftSide, rightSide)) return true;
    // The parts of a flex box take what room there is, whatever height they begin with.
    const bool mayGrow = !isLifted && style.parent->arrangesItems();
    return style.minHeight.value <= 0 && (isNothing(style.maxHeight, topSide, bottomSide) ||
                                          (!mayGrow && isNothing(style.height, topSide, bottomSide)));
}

/// Nobody knows where an element's surroundings stand, so it counts only when it is further away than the window is
/// wide. One that is fixed stands in the window itself, and closed menus are just beside that.
bool isMovedAway(const ComputedStyle& style) {
    const bool isFixed = style.position == Position::fixed;
    const auto isBeyond = [&](Side side, Side opposite, double own, double shift) {
        const Length& offset = style.offset[side];
        if (offset.isAutomatic() && !style.offset[opposite].isAutomatic()) return false;
        const double least = isFixed ? own : std::max<double>(own, windowWidth);
        return least > 0 && offset.resolve(windowWidth) + shift <= -least;
    };
    const auto isAway = [&](Side near, Side far, const Length& extent, const Length& shift) {
        const double own = extent.isAutomatic() ? windowWidth : extent.resolve(windowWidth);
        const double moved = isFixed ? shift.resolve(own) : 0;
        return isBeyond(near, far, own, moved) || isBeyond(far, near, own, -moved);
    };
    return style.position != Position::usual && (isAway(leftSide, rightSide, style.width, style.shift.across) ||
                                                 isAway(topSide, bottomSide, style.height, style.shift.down));
}

}  // namespace

bool isOutOfSight(const ComputedStyle& style) { return isFolded(style) || isMovedAway(style); }

}  // namespace folioport::html
