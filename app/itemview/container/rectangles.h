#pragma once

#include <QRect>

namespace folioport::itemview {

/// A rectangle's right and bottom edges, which are the first column and row beyond it. QRect's own right() and bottom()
/// are one less.
constexpr int rightOf(const QRect& rect) { return rect.x() + rect.width(); }
constexpr int bottomOf(const QRect& rect) { return rect.y() + rect.height(); }
constexpr QRect rectOfEdges(int left, int top, int right, int bottom) {
    return {left, top, right - left, bottom - top};
}

/// The right and bottom edges belong to the rectangle.
bool UcpPointInRect(const QRect& rect, const QPoint& point);
/// They don't.
bool UcpPointInRectStrict(const QRect& rect, const QPoint& point);
/// Not symmetric: a `b` that begins at the right or bottom edge of `a` touches it, an `a` that begins at that of `b`
/// doesn't.
bool UcpIsRectsIntersect(const QRect& a, const QRect& b);
bool UcpIsRectInside(const QRect& inner, const QRect& outer);
/// Has a negative width or height when the rectangles are apart.
QRect UcpIntersectRects(const QRect& a, const QRect& b);

enum class UcpStretchType {
    stCenter,  ///< keeps its size
    stFit,     ///< as large as fits in, in proportion
    stFill     ///< as small as covers all, in proportion
};

/// The place of something of `size` in the centre of `rect`.
QRect UcpStretchRect(const QRect& rect, QSize size, UcpStretchType type);

}  // namespace folioport::itemview
