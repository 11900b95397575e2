/*
 * Works out on bare rectangles where a moved or resized window snaps, without touching a window. A
 * side is found first, then the rectangle is made flush there, and then its edges along the other
 * axis are aligned if they are near too. A move shifts the whole rectangle, a change of size
 * shifts single edges. Equal sizes of the old and new rectangle mean a move.
 */
#include "app/mediacontrols/magnetic/Magnetic.h"

#include <algorithm>

namespace folioport::mediacontrols::Magnetic {
namespace {

// The edge just past the last pixel. QRect::right() is one less, so windows that touch would seem
// a pixel apart: with x 0 and width 100 this gives 100, where a flush neighbour begins.
int rightOf(const QRect& rect) { return rect.x() + rect.width(); }
int bottomOf(const QRect& rect) { return rect.y() + rect.height(); }
void setRight(QRect& rect, int right) { rect.setWidth(right - rect.x()); }
void setBottom(QRect& rect, int bottom) { rect.setHeight(bottom - rect.y()); }

}  // namespace

// Strictly less: with size 10 a gap of 9 snaps and one of 10 doesn't.
bool IsMagnetic(int a, int b, int size) { return std::abs(a - b) < size; }

TDorvMagneticSide IsMagnetic(const QRect& other, const QRect& rect, int size) {
    // Near edges count only if the two overlap along the other axis; windows that merely meet at a
    // corner don't snap.
    const bool isBeside = rect.y() < bottomOf(other) && other.y() < bottomOf(rect);
    const bool isAboveOrBelow = rect.x() < rightOf(other) && other.x() < rightOf(rect);
    // Where several sides are near, the first in this order wins.
    if (isBeside && IsMagnetic(rightOf(other), rect.x(), size)) return msLeft;
    if (isAboveOrBelow && IsMagnetic(bottomOf(other), rect.y(), size)) return msTop;
    if (isBeside && IsMagnetic(other.x(), rightOf(rect), size)) return msRight;
    if (isAboveOrBelow && IsMagnetic(other.y(), bottomOf(rect), size)) return msBottom;
    return msNone;
}

TDorvMagneticSide PositionChanging(const QRect& other, const QRect& own, int size, QRect& rect) {
    if (rect.size() != own.size()) return msNone;
    const TDorvMagneticSide side = IsMagnetic(other, rect, size);
    const int right = rightOf(rect), bottom = bottomOf(rect);
    switch (side) {
        case msNone: return msNone;
        case msLeft: rect.moveLeft(rightOf(other)); break;
        case msTop: rect.moveTop(bottomOf(other)); break;
        case msRight: rect.moveLeft(other.x() - rect.width()); break;
        case msBottom: rect.moveTop(other.y() - rect.height()); break;
    }
    if (side == msLeft || side == msRight) {
        // The top comes second and so wins when both edges are near. With the other window from 0
        // to 100 and this one from 4 to 102, the bottom moves it to 2, then the top to 0.
        if (IsMagnetic(bottom, bottomOf(other), size)) rect.moveTop(bottomOf(other) - rect.height());
        if (IsMagnetic(rect.y(), other.y(), size)) rect.moveTop(other.y());
    } else {
        if (IsMagnetic(right, rightOf(other), size)) rect.moveLeft(rightOf(other) - rect.width());
        if (IsMagnetic(rect.x(), other.x(), size)) rect.moveLeft(other.x());
    }
    return side;
}

TDorvMagneticSide SizeChanging(const QRect& other, const QRect& own, int size, QRect& rect) {
    if (rect.size() == own.size()) return msNone;
    const TDorvMagneticSide side = IsMagnetic(other, rect, size);
    switch (side) {
        case msNone: return msNone;
        // setLeft and setTop keep the opposite edge where it is, so the size changes, not the
        // place of the whole.
        case msLeft: rect.setLeft(rightOf(other)); break;
        case msTop: rect.setTop(bottomOf(other)); break;
        case msRight: setRight(rect, other.x()); break;
        case msBottom: setBottom(rect, other.y()); break;
    }
    if (side == msLeft || side == msRight) {
        if (IsMagnetic(rect.y(), other.y(), size)) rect.setTop(other.y());
        if (IsMagnetic(bottomOf(rect), bottomOf(other), size)) setBottom(rect, bottomOf(other));
    } else {
        if (IsMagnetic(rect.x(), other.x(), size)) rect.setLeft(other.x());
        if (IsMagnetic(rightOf(rect), rightOf(other), size)) setRight(rect, rightOf(other));
    }
    return side;
}

bool ScreenMagnetic(const std::vector<QRect>& workAreas, const QRect& own, int size, QRect& rect) {
    // Nearness is measured from the rectangle as the user left it, so one snap can't bring about
    // or prevent another.
    const QRect wanted = rect;
    const bool isMove = wanted.size() == own.size();
    if (isMove && wanted.topLeft() == own.topLeft()) return false;
    // After a change of size only the edges that were moved can snap.
    const bool canLeft = isMove || wanted.x() != own.x(), canRight = isMove || rightOf(wanted) != rightOf(own);
    const bool canTop = isMove || wanted.y() != own.y(), canBottom = isMove || bottomOf(wanted) != bottomOf(own);
    bool left = false, top = false, right = false, bottom = false;
    for (const QRect& area : workAreas) {
        // Screens that the window doesn't touch have no pull on it.
        if (!area.intersects(wanted)) continue;
        // Each side snaps once, to the first area that is near.
        if (canLeft && !left && IsMagnetic(area.x(), wanted.x(), size)) {
            left = true;
            isMove ? rect.moveLeft(area.x()) : rect.setLeft(area.x());
        }
        if (canTop && !top && IsMagnetic(area.y(), wanted.y(), size)) {
            top = true;
            isMove ? rect.moveTop(area.y()) : rect.setTop(area.y());
        }
        // Runs after the left side, so a moved window near both edges ends flush with the right
        // one. With the area's edge at 1920, a window of width 415 at 1500 moves to 1505.
        if (canRight && !right && IsMagnetic(rightOf(area), rightOf(wanted), size)) {
            right = true;
            isMove ? rect.moveLeft(rightOf(area) - rect.width()) : setRight(rect, rightOf(area));
        }
        if (canBottom && !bottom && IsMagnetic(bottomOf(area), bottomOf(wanted), size)) {
            bottom = true;
            isMove ? rect.moveTop(bottomOf(area) - rect.height()) : setBottom(rect, bottomOf(area));
        }
    }
    return left || top || right || bottom;
}

}  // namespace folioport::mediacontrols::Magnetic
