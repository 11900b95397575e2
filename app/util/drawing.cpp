/*
 * Small colour and painting helpers. The colour functions compute new values from red, green and
 * blue and return opaque colours, whatever the alpha of their input. The painting functions work
 * directly on the caller's painter, with right and bottom edges exclusive in the frame.
 */
#include "app/util/drawing.h"

#include <QGuiApplication>
#include <QPalette>
#include <algorithm>

namespace folioport::DorvUTILS {

QColor ColorChannelsChange(const QColor& color, int red, int green, int blue) {
    // Clamped because QColor takes only 0 to 255: 250 + 10 stays at 255.
    const auto channel = [](int value) { return std::clamp(value, 0, 255); };
    return QColor(channel(color.red() + red), channel(color.green() + green), channel(color.blue() + blue));
}

QColor ColorChannelsChange(const QColor& color, int amount) {
    return ColorChannelsChange(color, amount, amount, amount);
}

QColor ColorChannelsCombine(const QColor& one, const QColor& other) {
    return QColor((one.red() + other.red()) / 2, (one.green() + other.green()) / 2, (one.blue() + other.blue()) / 2);
}

}  // namespace folioport::DorvUTILS

namespace folioport::util {
namespace {

/// Calls `draw` with the beginning and the end of each dash.
void forEachDash(int begin, int dash, int end, const auto& draw) {
    // Besides drawing the solid line, this keeps a step of 0 from looping forever.
    if (dash <= 0) return draw(begin, end);
    for (; begin < end; begin += 2 * dash) draw(begin, begin + dash);
}

}  // namespace

void DrawAlignText(QPainter& painter, const QString& text, const QRect& rect, const QFont& font,
                   TDorvAlignStyle align) {
    constexpr Qt::AlignmentFlag columns[] = {Qt::AlignLeft, Qt::AlignHCenter, Qt::AlignRight};
    constexpr Qt::AlignmentFlag rows[] = {Qt::AlignTop, Qt::AlignVCenter, Qt::AlignBottom};
    // Relies on the order of the enum, three columns to a row: alsRightCenter is 6, so place is 5,
    // column 5 % 3 = 2 (right) and row 5 / 3 = 1 (centre). alsNone would give -1 and is raised to
    // 0, the left top.
    const int place = std::max(align - alsLeftTop, 0);
    painter.save();
    painter.setFont(font);
    painter.drawText(rect, columns[place % 3] | rows[place / 3] | Qt::TextSingleLine, text);
    painter.restore();
}

void Draw3DFrame(QPainter& painter, const QColor& color, bool isSingleColor, int left, int top, int right, int bottom) {
    const QPalette palette = QGuiApplication::palette();
    const QColor light = isSingleColor ? color : palette.color(QPalette::Light);
    const QColor dark = isSingleColor ? color : palette.color(QPalette::Dark);
    // The light top row takes the top right corner, since the dark right edge begins one pixel
    // lower. The dark bottom row takes the bottom left corner, where the light left edge stops
    // short.
    painter.fillRect(left, top, right - left, 1, light);
    painter.fillRect(left, top, 1, bottom - 1 - top, light);
    painter.fillRect(right - 1, top + 1, 1, bottom - top - 1, dark);
    painter.fillRect(left, bottom - 1, right - left, 1, dark);
}

void DrawDotVertLineRect(QPainter& painter, int x, int top, int dash, int bottom) {
    forEachDash(top, dash, bottom,
                [&](int from, int to) { painter.fillRect(x, from, 1, to - from, painter.background()); });
}

void DrawDotHorizontLineRect(QPainter& painter, int y, int left, int dash, int right) {
    forEachDash(left, dash, right,
                [&](int from, int to) { painter.fillRect(from, y, to - from, 2, painter.background()); });
}

}  // namespace folioport::util
