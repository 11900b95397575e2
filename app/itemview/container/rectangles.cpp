/*
 * Tests, intersects and stretches rectangles by the edges that rightOf and bottomOf give, so
 * neighbours share an edge coordinate. The tests must hold on both axes.
 */
#include "app/itemview/container/rectangles.h"

#include <algorithm>

namespace folioport::itemview {

namespace {

// With a from 0 to 100 and b from 100 to 200 this is true (100 <= 100); with the two swapped it is
// false (100 < 100).
bool overlapsOnAxis(int aBegin, int aEnd, int bBegin, int bEnd) {
    return bBegin <= aBegin ? aBegin < bEnd : bBegin <= aEnd;
}

}  // namespace

bool UcpPointInRect(const QRect& rect, const QPoint& point) {
    return point.x() >= rect.x() && point.x() <= rightOf(rect) && point.y() >= rect.y() && point.y() <= bottomOf(rect);
}

bool UcpPointInRectStrict(const QRect& rect, const QPoint& point) {
    return point.x() >= rect.x() && point.x() < rightOf(rect) && point.y() >= rect.y() && point.y() < bottomOf(rect);
}

bool UcpIsRectsIntersect(const QRect& a, const QRect& b) {
    return overlapsOnAxis(a.x(), rightOf(a), b.x(), rightOf(b)) &&
           overlapsOnAxis(a.y(), bottomOf(a), b.y(), bottomOf(b));
}

bool UcpIsRectInside(const QRect& inner, const QRect& outer) {
    return UcpPointInRect(outer, inner.topLeft()) && UcpPointInRect(outer, {rightOf(inner), bottomOf(inner)});
}

QRect UcpIntersectRects(const QRect& a, const QRect& b) {
    return rectOfEdges(std::max(a.x(), b.x()), std::max(a.y(), b.y()), std::min(rightOf(a), rightOf(b)),
                       std::min(bottomOf(a), bottomOf(b)));
}

QRect UcpStretchRect(const QRect& rect, QSize size, UcpStretchType type) {
    if (type != UcpStretchType::stCenter) {
        if (rect.isEmpty() || size.isEmpty()) {
            // Avoids dividing by zero below; the result is an empty rectangle at the centre.
            size = {0, 0};
        } else {
            const double widthRatio = double(size.width()) / rect.width();
            const double heightRatio = double(size.height()) / rect.height();
            // For a size of 400 x 100 in a 200 x 200 rectangle the ratios are 2 and 0.5. stFit
            // takes the width and gives 200 x 50; stFill takes the height and gives 800 x 200,
            // which sticks out by 300 on the left and right.
            const bool takesWidth = type == UcpStretchType::stFit ? widthRatio > heightRatio : widthRatio < heightRatio;
            size = takesWidth ? QSize(rect.width(), int(size.height() / widthRatio))
                              : QSize(int(size.width() / heightRatio), rect.height());
        }
    }
    return {{rect.x() + (rect.width() - size.width()) / 2, rect.y() + (rect.height() - size.height()) / 2}, size};
}

}  // namespace folioport::itemview
