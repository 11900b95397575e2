/*
 * Draws the icons of the file list as vectors, so that they can be painted in any size. Each draw
 * function works in a square of 32 units; DrawnIcon fits that square into the wanted rectangle,
 * sets the outline pen and calls the function.
 */
#include "app/itemview/folders/fileIcons.h"

#include <QIconEngine>
#include <QPainter>
#include <QPainterPath>

namespace folioport::itemview {

namespace {

/// Paints with a function that draws into a square of 32 units, with a pen for outlines.
class DrawnIcon : public QIconEngine {
public:
    using Draw = void (*)(QPainter& painter);

    explicit DrawnIcon(Draw draw) : draw_(draw) {}

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State) override {
        const double side = std::min(rect.width(), rect.height());
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        // Centres the largest square that fits: in 48 by 64 pixels the side is 48, the drawing
        // starts 8 pixels down and a unit is 1.5 pixels.
        painter->translate(QRectF(rect).center() - QPointF(side, side) / 2);
        painter->scale(side / 32, side / 32);
        // The width is in units, and 32 / side units make one pixel. At 16 pixels the pen is 2
        // units wide, at 64 it is 0.8 units or 1.6 pixels.
        painter->setPen(QPen(QColor(138, 146, 156), std::max(32 / side, 0.8)));  // no thinner than a pixel
        if (mode == QIcon::Disabled) painter->setOpacity(painter->opacity() / 2);
        draw_(*painter);
        painter->restore();
    }

    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override {
        QPixmap pixmap(size);
        pixmap.fill(Qt::transparent);
        QPainter painter(&pixmap);
        paint(&painter, QRect(QPoint(), size), mode, state);
        return pixmap;
    }

    QIconEngine* clone() const override { return new DrawnIcon(*this); }

private:
    Draw draw_;
};

constexpr QColor paper(250, 251, 252), fold(222, 226, 231);

void drawFolder(QPainter& painter) {
    painter.setPen(Qt::NoPen);
    QPainterPath back;
    // The tab and the body overlap; the default odd-even rule would leave a hole there.
    back.setFillRule(Qt::WindingFill);
    back.addRoundedRect(QRectF(3, 6, 13, 10), 2, 2);
    back.addRoundedRect(QRectF(3, 9, 26, 17), 2, 2);
    painter.setBrush(QColor(214, 158, 62));
    painter.drawPath(back);
    painter.setBrush(QColor(242, 193, 94));
    painter.drawRoundedRect(QRectF(3, 12, 26, 14.5), 2, 2);
}

void drawFile(QPainter& painter) {
    painter.setBrush(paper);
    // Corners lie on half units, so that at 32 pixels an outline one unit wide fills whole pixels.
    painter.drawPolygon(QPolygonF({{6.5, 3.5}, {18.5, 3.5}, {25.5, 10.5}, {25.5, 28.5}, {6.5, 28.5}}));
    painter.setBrush(fold);
    painter.drawPolygon(QPolygonF({{18.5, 3.5}, {18.5, 10.5}, {25.5, 10.5}}));
}

void drawPicture(QPainter& painter) {
    painter.setBrush(paper);
    painter.drawRoundedRect(QRectF(3.5, 6.5, 25, 19), 2, 2);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(242, 193, 94));
    painter.drawEllipse(QPointF(10.5, 12), 2.5, 2.5);
    painter.setBrush(QColor(96, 160, 120));
    painter.drawPolygon(QPolygonF({{6, 23}, {12.5, 16}, {15.5, 19}, {20, 13}, {26, 23}}));
}

}  // namespace

QList<QIcon> makeFileIcons() {
    QList<QIcon> icons;
    // The order counts: the picture stands at 2, the number that ImageIndex of a picture item
    // returns. Each QIcon owns its engine.
    for (const auto draw : {drawFolder, drawFile, drawPicture}) icons.append(QIcon(new DrawnIcon(draw)));
    return icons;
}

}  // namespace folioport::itemview
