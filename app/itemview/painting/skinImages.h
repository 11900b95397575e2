#pragma once

#include <QImage>
#include <QPainter>

#include "app/controls/drawNineParts.h"

namespace folioport::itemview {

/// Draws a rectangle of a skin picture into another, cut into nine parts by the points: P1 and P2 where the centre of
/// the source begins and ends, P3 and P4 that of the target, each relative to its rectangle.
void UcpCreateSkinImage(const QImage& picture, const QRect& source, const QPoint& P1, const QPoint& P2,
                        QPainter& painter, const QRect& target, const QPoint& P3, const QPoint& P4, bool drawClient,
                        const controls::NinePartStretch& stretch, quint8 constantAlpha = 255);
/// Borders keep their size.
void UcpCreateSkinImage(const QImage& picture, const QRect& source, const QPoint& P1, const QPoint& P2,
                        QPainter& painter, const QRect& target, quint8 constantAlpha = 255);

/// The same, checked: `client` and the four corner points must lie in the source rectangle.
void UcpDrawSkinRect(const QImage& picture, QPainter& painter, const QRect& target, const QRect& source,
                     const QRect& client, const QPoint& LT, const QPoint& RT, const QPoint& LB, const QPoint& RB,
                     bool drawClient = true);
void UcpDrawSkinRect(const QImage& picture, QPainter& painter, const QRect& target, const QRect& source,
                     const QPoint& LT, const QPoint& RB);
bool UcpCheckSkinRectParam(const QRect& source, const QRect& client, const QPoint& LT, const QPoint& RB,
                           const QPoint& LB, const QPoint& RT);

/// Multiplies the colours of a picture by its alpha, and divides by 256.
void UcpScaleRgbByAlpha(QImage& picture);

}  // namespace folioport::itemview
