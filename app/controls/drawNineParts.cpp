/*
 * Draws a picture in nine parts so that its borders can keep their width while the centre fills
 * the rest. keepBorders works out where a target is cut, and drawNineParts pairs each target part
 * with its source part through Cuts. Each pair goes through tilePart, which repeats or stretches
 * it, and then drawPart, which picks the cheapest way to paint one copy.
 */
#include "app/controls/drawNineParts.h"

#include <algorithm>

namespace folioport::controls {

namespace {

// The colour of a part that has only one, and needs no blending.
const QRgb* plainColor(const QImage& picture, const QRect& part) {
    // The rows are read as QRgb below, which needs this 32-bit format and a part that lies within
    // the picture.
    if (picture.format() != QImage::Format_ARGB32_Premultiplied || !picture.rect().contains(part)) return nullptr;
    auto row = [&](int y) { return reinterpret_cast<const QRgb*>(picture.constScanLine(y)) + part.x(); };
    const QRgb* color = row(part.y());
    // A translucent colour can't be used, since QColor made from a QRgb drops the alpha and would
    // fill opaquely.
    if (qAlpha(*color) != 0 && qAlpha(*color) != 255) return nullptr;
    for (int y = part.y(); y <= part.bottom(); ++y)
        if (std::any_of(row(y), row(y) + part.width(), [&](QRgb pixel) { return pixel != *color; })) return nullptr;
    return color;
}

void drawPart(QPainter& painter, const QRect& target, const QImage& picture, const QRect& source) {
    if (target.isEmpty() || source.isEmpty()) return;
    if (const QRgb* color = plainColor(picture, source)) {
        if (qAlpha(*color) != 0) painter.fillRect(target, QColor(*color));
    } else if (target.size() == source.size()) {
        painter.drawImage(target.topLeft(), picture, source);
    } else {
        painter.drawImage(target, picture, source);
    }
}

// Copies of the source side by side, the last ones cut at the target's end.
void tilePart(QPainter& painter, const QRect& target, const QImage& picture, const QRect& source, bool across,
              bool down) {
    // In a direction that isn't tiled, one tile is as long as the target, so its loop runs once.
    QSize tile(across ? source.width() : target.width(), down ? source.height() : target.height());
    // Must come before the loops: an empty source would give a step of 0 and never reach the end.
    if (target.isEmpty() || source.isEmpty()) return;
    for (int y = 0; y < target.height(); y += tile.height())
        for (int x = 0; x < target.width(); x += tile.width()) {
            // A target 40 wide with a source of 16 gets tiles of 16, 16 and 8. The source is cut
            // by the same amount, so the last tile isn't squeezed.
            QSize cut(std::min(tile.width(), target.width() - x), std::min(tile.height(), target.height() - y));
            QSize part(across ? cut.width() : source.width(), down ? cut.height() : source.height());
            drawPart(painter, {target.topLeft() + QPoint(x, y), cut}, picture, {source.topLeft(), part});
        }
}

// Cuts a length into border, centre and border.
void fitCentre(int& begin, int& end, int length) {
    // When the borders meet or overlap, the centre shrinks to one unit. For a length of 10 with
    // begin 7 and end 3 it becomes 4 to 5, leaving borders of 4 and 5. A length of 0 gives an end
    // beyond it, which isSound rejects.
    if (begin < end) return;
    begin = std::min(begin, (length - 1) / 2);
    end = begin + 1;
}

struct Cuts {
    explicit Cuts(const NinePartRect& parts)
        : x{0, parts.first.x(), parts.second.x(), parts.rect.width()},
          y{0, parts.first.y(), parts.second.y(), parts.rect.height()},
          origin(parts.rect.topLeft()) {}

    // Borders may be empty, and tilePart skips them, but the centre may not.
    bool isSound() const {
        return x[1] < x[2] && y[1] < y[2] && std::ranges::is_sorted(x) && std::ranges::is_sorted(y);
    }
    QRect part(int column, int row) const {
        return {origin + QPoint(x[column], y[row]), QSize(x[column + 1] - x[column], y[row + 1] - y[row])};
    }

    int x[4], y[4];
    QPoint origin;
};

}  // namespace

NinePartRect keepBorders(const NinePartRect& source, const QRect& target) {
    // Moving the second point by the growth keeps its distance from the right and bottom: a centre
    // from 7 to 9 in 16 becomes 7 to 33 in 40.
    const QPoint growth(target.width() - source.rect.width(), target.height() - source.rect.height());
    NinePartRect parts{target, source.first, source.second + growth};
    fitCentre(parts.first.rx(), parts.second.rx(), target.width());
    fitCentre(parts.first.ry(), parts.second.ry(), target.height());
    return parts;
}

void drawNineParts(QPainter& painter, const NinePartRect& target, const QImage& picture, const NinePartRect& source,
                   bool drawClient, const NinePartStretch& stretch) {
    const Cuts to(target), from(source);
    if (picture.isNull() || !to.isSound() || !from.isSound()) return;

    bool wasSmooth = painter.testRenderHint(QPainter::SmoothPixmapTransform);
    painter.setRenderHint(QPainter::SmoothPixmapTransform, false);  // no part may take colour from the next
    auto draw = [&](int column, int row, bool across, bool down) {
        tilePart(painter, to.part(column, row), picture, from.part(column, row), across, down);
    };
    // Edges are tiled only along their length; across it they are fitted to the border, as corners
    // are in both directions.
    draw(0, 1, false, !stretch.left);
    draw(1, 0, !stretch.top, false);
    draw(2, 1, false, !stretch.right);
    draw(1, 2, !stretch.bottom, false);
    for (int row : {0, 2})
        for (int column : {0, 2}) draw(column, row, false, false);
    // Without client stretching the centre is tiled both ways, whatever the type says.
    if (drawClient)
        draw(1, 1, !stretch.client || stretch.type == spstHorz, !stretch.client || stretch.type == spstVert);
    painter.setRenderHint(QPainter::SmoothPixmapTransform, wasSmooth);
}

}  // namespace folioport::controls
