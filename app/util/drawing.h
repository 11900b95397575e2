#pragma once

#include <QColor>
#include <QFont>
#include <QPainter>
#include <QRect>

namespace folioport::DorvUTILS {

/// Adds to each of red, green and blue as far as it goes.
QColor ColorChannelsChange(const QColor& color, int red, int green, int blue);
QColor ColorChannelsChange(const QColor& color, int amount);
/// The colour in the middle.
QColor ColorChannelsCombine(const QColor& one, const QColor& other);

}  // namespace folioport::DorvUTILS

namespace folioport::util {

using DorvUTILS::ColorChannelsChange;

/// The place of a text in its rectangle; without one it is the left top corner.
enum TDorvAlignStyle {
    alsNone,
    alsLeftTop,
    alsCenterTop,
    alsRightTop,
    alsLeftCenter,
    alsCenterCenter,
    alsRightCenter,
    alsLeftBottom,
    alsCenterBottom,
    alsRightBottom,
};

/// One line of plain text, cut at the rectangle.
void DrawAlignText(QPainter& painter, const QString& text, const QRect& rect, const QFont& font, TDorvAlignStyle align);

/// A frame just inside the rectangle, one pixel wide: in one colour, or raised in the palette's light and dark.
void Draw3DFrame(QPainter& painter, const QColor& color, bool isSingleColor, int left, int top, int right, int bottom);

/// Dashes as long as the gaps between them, in the painter's background colour; a line without gaps for a length of 0.
/// Vertical lines are one pixel wide, horizontal ones two pixels high.
void DrawDotVertLineRect(QPainter& painter, int x, int top, int dash, int bottom);
void DrawDotHorizontLineRect(QPainter& painter, int y, int left, int dash, int right);

inline bool CompareRect(const QRect& one, const QRect& other) { return one == other; }

}  // namespace folioport::util
