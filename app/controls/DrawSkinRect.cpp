/*
 * Stretches a rectangle of a picture over a target by cutting it into nine parts at LT and RB,
 * once all the points given are known to lie within the source; the shorter form derives the
 * client rectangle and corners from two points and calls the longer.
 */
#include "app/controls/DrawSkinRect.h"

#include <algorithm>
#include <initializer_list>

namespace folioport::controls {

void DrawSkinRect(const QImage& picture, QPainter& painter, const QRect& target, const QRect& source,
                  const QRect& client, const QPoint& LT, const QPoint& RT, const QPoint& LB, const QPoint& RB,
                  bool drawClient) {
    if (target.isEmpty() || source.isEmpty() || client.isEmpty()) return;
    if (!CheckCorrectSkinRectParam(LT, RT, LB, RB, client, source)) return;
    // RB must keep its distance from the far edges: a 30 by 20 source on a 100 by 50 target grows
    // by (70, 30), so RB (20, 12) becomes (90, 42), still 10 and 8 away from them.
    const QPoint growth(target.width() - source.width(), target.height() - source.height());
    drawNineParts(painter, {target, LT, RB + growth}, picture, {source, LT, RB}, drawClient);
}

void DrawSkinRect(const QImage& picture, QPainter& painter, const QRect& target, const QRect& source, const QPoint& P1,
                  const QPoint& P2) {
    const QRect client(P1, QSize(P2.x() - P1.x(), P2.y() - P1.y()));
    DrawSkinRect(picture, painter, target, source, client, P1, {P2.x(), P1.y()}, {P1.x(), P2.y()}, P2);
}

bool CheckCorrectSkinRectParam(const QPoint& LT, const QPoint& RT, const QPoint& LB, const QPoint& RB,
                               const QRect& client, const QRect& source) {
    // An exclusive end, which QRect::bottomRight() would miss by one; a point may equal the
    // source's size.
    const QPoint clientEnd(client.x() + client.width(), client.y() + client.height());
    return std::ranges::all_of(
        std::initializer_list{client.topLeft(), clientEnd, LT, RT, LB, RB}, [&](const QPoint& point) {
            return point.x() >= 0 && point.x() <= source.width() && point.y() >= 0 && point.y() <= source.height();
        });
}

}  // namespace folioport::controls
