/*
 * Packs small drawings into rows of one wide picture and paints that picture for a ratio when it
 * is first asked for. Adding a drawing only records its place and function and drops the painted
 * images. Places are logical, and devicePixels() turns them into pixels both for painting and for
 * callers.
 */
#include "app/controls/SkinPicture.h"

#include <cmath>

namespace folioport::controls {

namespace {

// Places are multiples of four, so that they fall on device pixels at 1.25, 1.5 and 1.75 too.
constexpr int width = 1024;
constexpr int grid = 4;

}  // namespace

QRect SkinPicture::add(QSize size, Draw draw) {
    // Rounds up, so 10 by 18 takes up 12 by 20, while the rectangle returned keeps its exact size.
    auto onGrid = [](int length) { return (length + grid - 1) / grid * grid; };
    if (next_.x() + size.width() > width) {
        next_ = {0, next_.y() + rowHeight_};
        rowHeight_ = 0;
    }
    QRect rect(next_, size);
    next_.rx() += onGrid(size.width());
    rowHeight_ = std::max(rowHeight_, onGrid(size.height()));
    pieces_.push_back({rect, std::move(draw)});
    images_.clear();
    return rect;
}

QRect SkinPicture::devicePixels(const QRect& rect, qreal ratio) {
    // Both edges are rounded, not the length, so neighbours still meet: at 1.5, 4 to 9 becomes 6
    // to 14, and what starts at 9 starts at 14.
    auto map = [ratio](int place) { return static_cast<int>(std::lround(place * ratio)); };
    QPoint topLeft(map(rect.x()), map(rect.y()));
    QPoint end(map(rect.x() + rect.width()), map(rect.y() + rect.height()));
    return {topLeft, QSize(end.x() - topLeft.x(), end.y() - topLeft.y())};
}

const QImage& SkinPicture::at(qreal ratio) const {
    auto [known, isNew] = images_.try_emplace(ratio);
    QImage& image = known->second;
    if (!isNew) return image;
    image =
        QImage(devicePixels({0, 0, width, next_.y() + rowHeight_}, ratio).size(), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    // Without drawings the height is 0 and the image null, which can't be painted on.
    if (image.isNull()) return image;
    QPainter painter(&image);
    for (const Piece& piece : pieces_) {
        QRect rect = devicePixels(piece.rect, ratio);
        painter.save();
        // Keeps a drawing from spilling into its neighbours.
        painter.setClipRect(rect);
        painter.setRenderHint(QPainter::Antialiasing);
        piece.draw(painter, rect, ratio);
        painter.restore();
    }
    return image;
}

}  // namespace folioport::controls
