#include "app/itemview/painting/skinImages.h"

#include <algorithm>

namespace folioport::itemview {

void UcpCreateSkinImage(const QImage& picture, const QRect& source, const QPoint& P1, const QPoint& P2,
                        QPainter& painter, const QRect& target, const QPoint& P3, const QPoint& P4, bool drawClient,
                        const controls::NinePartStretch& stretch, quint8 constantAlpha) {
    const qreal opacity = painter.opacity();
    painter.setOpacity(opacity * constantAlpha / 255);
    controls::drawNineParts(painter, {target, P3, P4}, picture, {source, P1, P2}, drawClient, stretch);
    painter.setOpacity(opacity);
}

void UcpCreateSkinImage(const QImage& picture, const QRect& source, const QPoint& P1, const QPoint& P2,
                        QPainter& painter, const QRect& target, quint8 constantAlpha) {
    const QPoint growth(target.width() - source.width(), target.height() - source.height());
    UcpCreateSkinImage(picture, source, P1, P2, painter, target, P1, P2 + growth, true, {}, constantAlpha);
}

void UcpDrawSkinRect(const QImage& picture, QPainter& painter, const QRect& target, const QRect& source,
                     const QRect& client, const QPoint& LT, const QPoint& RT, const QPoint& LB, const QPoint& RB,
                     bool drawClient) {
    if (target.isEmpty() || source.isEmpty() || client.isEmpty()) return;
    if (!UcpCheckSkinRectParam(source, client, LT, RB, LB, RT)) return;
    const QPoint growth(target.width() - source.width(), target.height() - source.height());
    UcpCreateSkinImage(picture, source, LT, RB, painter, target, LT, RB + growth, drawClient, {});
}

void UcpDrawSkinRect(const QImage& picture, QPainter& painter, const QRect& target, const QRect& source,
                     const QPoint& LT, const QPoint& RB) {
    UcpDrawSkinRect(picture, painter, target, source, {LT, QSize(RB.x() - LT.x(), RB.y() - LT.y())}, LT,
                    {RB.x(), LT.y()}, {LT.x(), RB.y()}, RB);
}

bool UcpCheckSkinRectParam(const QRect& source, const QRect& client, const QPoint& LT, const QPoint& RB,
                           const QPoint& LB, const QPoint& RT) {
    const QPoint clientEnd(client.x() + client.width(), client.y() + client.height());
    return std::ranges::all_of(
        std::initializer_list{client.topLeft(), clientEnd, LT, RB, LB, RT}, [&](const QPoint& point) {
            return point.x() >= 0 && point.x() <= source.width() && point.y() >= 0 && point.y() <= source.height();
        });
}

void UcpScaleRgbByAlpha(QImage& picture) {
    if (picture.isNull()) return;
    if (picture.format() != QImage::Format_ARGB32) picture = picture.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < picture.height(); ++y) {
        auto* row = reinterpret_cast<QRgb*>(picture.scanLine(y));
        std::transform(row, row + picture.width(), row, [](QRgb pixel) {
            int alpha = qAlpha(pixel);
            return qRgba(qRed(pixel) * alpha >> 8, qGreen(pixel) * alpha >> 8, qBlue(pixel) * alpha >> 8, alpha);
        });
    }
}

}  // namespace folioport::itemview
