#pragma once

#include <QImage>
#include <QPainter>
#include <QRect>

namespace folioport::controls {

/// How the centre of a nine-part picture fills its place.
enum TspStretchType {
    spstFull,  // stretched both ways
    spstHorz,  // tiled from left to right, stretched vertically
    spstVert,  // tiled from top to bottom, stretched horizontally
};

/// Parts that are tiled where they are not stretched.
struct NinePartStretch {
    bool left = true, top = true, right = true, bottom = true, client = true;
    TspStretchType type = spstFull;
};

/// Two points cut a rectangle into nine parts: four corners, four edges and the centre.
struct NinePartRect {
    QRect rect;
    QPoint first, second;  // relative to the rectangle: where its centre begins and ends
};

/// The parts of a target whose borders are as wide as those of the source. Where they don't fit they shrink.
NinePartRect keepBorders(const NinePartRect& source, const QRect& target);

/// Draws part by part from one rectangle into the other. All is in pixels of the picture and units of the painter.
/// Draws nothing when the centre is empty or lies outside its rectangle.
void drawNineParts(QPainter& painter, const NinePartRect& target, const QImage& picture, const NinePartRect& source,
                   bool drawClient = true, const NinePartStretch& stretch = {});

}  // namespace folioport::controls
