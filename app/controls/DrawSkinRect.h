#pragma once

#include "app/controls/drawNineParts.h"

namespace folioport::controls {

/// Draws a rectangle of a skin picture over another and keeps its borders as wide as they are: corner points and client
/// rectangle count from the source's corner. Draws nothing when one of them lies outside or a rectangle is empty.
void DrawSkinRect(const QImage& picture, QPainter& painter, const QRect& target, const QRect& source,
                  const QRect& client, const QPoint& LT, const QPoint& RT, const QPoint& LB, const QPoint& RB,
                  bool drawClient = true);
/// The same with the client rectangle between two of its corners.
void DrawSkinRect(const QImage& picture, QPainter& painter, const QRect& target, const QRect& source, const QPoint& P1,
                  const QPoint& P2);

bool CheckCorrectSkinRectParam(const QPoint& LT, const QPoint& RT, const QPoint& LB, const QPoint& RB,
                               const QRect& client, const QRect& source);

}  // namespace folioport::controls
