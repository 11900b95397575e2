/*
 * Guards a Path so that lines, curves and closings are added only while a subpath is open.
 */
#include "graphics/raster/shapes/SPath.h"

namespace folioport::graphics {

RasterResult SPath::startSubpath(double x, double y) {
    path_.moveTo({x, y});
    return RasterOk;
}

RasterResult SPath::addLine(double x, double y) {
    if (lacksCurrentPoint()) return RasterNoCurrentPoint;
    path_.lineTo({x, y});
    return RasterOk;
}

RasterResult SPath::addCubic(double x1, double y1, double x2, double y2, double x3, double y3) {
    if (lacksCurrentPoint()) return RasterNoCurrentPoint;
    path_.curveTo({x1, y1}, {x2, y2}, {x3, y3});
    return RasterOk;
}

RasterResult SPath::closeSubpath() {
    if (lacksCurrentPoint()) return RasterNoCurrentPoint;
    path_.close();
    return RasterOk;
}

void SPath::translate(double dx, double dy) {
    Path moved;
    // Appending adds to what is there, so the moved steps go into a fresh path, which then
    // replaces the old one.
    moved.append(path_, Matrix::translation(dx, dy));
    path_ = std::move(moved);
}

bool SPath::lastPoint(double& x, double& y) const {
    // Leaves x and y as they were, and keeps back() from being called on an empty path.
    if (lacksCurrentPoint()) return false;
    x = path_.points().back().x;
    y = path_.points().back().y;
    return true;
}

}  // namespace folioport::graphics
