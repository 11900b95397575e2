#pragma once

#include <QImage>
#include <QPainter>
#include <functional>
#include <map>
#include <vector>

namespace folioport::controls {

/// One of a skin's pictures: many small drawings side by side. It is painted anew for each device pixel ratio.
class SkinPicture {
public:
    /// Draws into a rectangle, which is in device pixels.
    using Draw = std::function<void(QPainter& painter, const QRect& rect, qreal ratio)>;

    /// Finds room for a drawing and answers its place, in logical pixels. `draw` is called once for each ratio.
    QRect add(QSize size, Draw draw);

    /// The picture for a ratio, with transparency of its own (premultiplied).
    const QImage& at(qreal ratio) const;
    /// Where a rectangle of the picture lies in the image for a ratio.
    static QRect devicePixels(const QRect& rect, qreal ratio);

private:
    struct Piece {
        QRect rect;
        Draw draw;
    };
    std::vector<Piece> pieces_;
    QPoint next_;
    int rowHeight_ = 0;
    mutable std::map<qreal, QImage> images_;
};

}  // namespace folioport::controls
