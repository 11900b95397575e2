/*
 * Draws parts of skin pictures, either through the nine-part helper or through the corner-point
 * helper of the controls namespace, and scales a picture's colours by its alpha. The overloads
 * with fewer points derive the missing ones or let the helper do so, and constant alpha is applied
 * through the painter's opacity.
 */
#include "app/itemview/painting/skinImages.h"

#include <algorithm>

#include "app/controls/DrawSkinRect.h"

namespace folioport::itemview {

void UcpCreateSkinImage(const QImage& picture, const QRect& source, const QPoint& P1, const QPoint& P2,
                        QPainter& painter, const QRect& target, const QPoint& P3, const QPoint& P4, bool drawClient,
                        const controls::NinePartStretch& stretch, quint8 constantAlpha) {
    const qreal opacity = painter.opacity();
    // Multiplies the opacity already set instead of replacing it: 0.5 with a constant alpha of 51
    // gives 0.1. The old value is put back after drawing, so later drawing isn't faded as well.
    painter.setOpacity(opacity * constantAlpha / 255);
    controls::drawNineParts(painter, {target, P3, P4}, picture, {source, P1, P2}, drawClient, stretch);
    painter.setOpacity(opacity);
}

void UcpCreateSkinImage(const QImage& picture, const QRect& source, const QPoint& P1, const QPoint& P2,
                        QPainter& painter, const QRect& target, quint8 constantAlpha) {
    // The end of the centre moves with the lower right corner, which keeps right and bottom
    // borders at their source size. With a source 20 wide, a target 50 wide and P2.x at 15, P4.x
    // becomes 45, and 5 pixels remain on the right in both.
    const QPoint growth(target.width() - source.width(), target.height() - source.height());
    UcpCreateSkinImage(picture, source, P1, P2, painter, target, P1, P2 + growth, true, {}, constantAlpha);
}

void UcpDrawSkinRect(const QImage& picture, QPainter& painter, const QRect& target, const QRect& source,
                     const QRect& client, const QPoint& LT, const QPoint& RT, const QPoint& LB, const QPoint& RB,
                     bool drawClient) {
    controls::DrawSkinRect(picture, painter, target, source, client, LT, RT, LB, RB, drawClient);
}

void UcpDrawSkinRect(const QImage& picture, QPainter& painter, const QRect& target, const QRect& source,
                     const QPoint& LT, const QPoint& RB) {
    controls::DrawSkinRect(picture, painter, target, source, LT, RB);
}

bool UcpCheckSkinRectParam(const QRect& source, const QRect& client, const QPoint& LT, const QPoint& RB,
                           const QPoint& LB, const QPoint& RT) {
    // The helper takes the same rectangles and points in another order. All are plain QRect and
    // QPoint, so the compiler won't notice a swap.
    return controls::CheckCorrectSkinRectParam(LT, RT, LB, RB, client, source);
}

// Works in place, and each call scales again, so call it once per picture.
void UcpScaleRgbByAlpha(QImage& picture) {
    if (picture.isNull()) return;
    if (picture.format() != QImage::Format_ARGB32) picture = picture.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < picture.height(); ++y) {
        auto* row = reinterpret_cast<QRgb*>(picture.scanLine(y));
        std::transform(row, row + picture.width(), row, [](QRgb pixel) {
            int alpha = qAlpha(pixel);
            // The shift divides by 256, not 255: a colour of 200 at alpha 128 becomes 100, and 255
            // at alpha 255 becomes 254. Alpha itself is kept.
            return qRgba(qRed(pixel) * alpha >> 8, qGreen(pixel) * alpha >> 8, qBlue(pixel) * alpha >> 8, alpha);
        });
    }
}

}  // namespace folioport::itemview
