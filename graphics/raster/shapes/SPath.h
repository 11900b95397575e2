#pragma once

#include <utility>

#include "graphics/drawing/Path.h"
#include "graphics/raster/RasterResult.h"

namespace folioport::graphics {

/// A path that is built strictly: a segment needs an open subpath. It serves wherever a Path is asked for.
class SPath {
public:
    SPath() = default;
    explicit SPath(Path path) : path_(std::move(path)) {}

    /// Of two starts the second replaces the first.
    RasterResult startSubpath(double x, double y);
    /// These three answer RasterNoCurrentPoint, and change nothing, when no subpath is open.
    RasterResult addLine(double x, double y);
    RasterResult addCubic(double x1, double y1, double x2, double y2, double x3, double y3);
    RasterResult closeSubpath();

    void appendPath(const Path& other) { path_.append(other); }
    void translate(double dx, double dy);

    /// False when no subpath is open.
    bool lastPoint(double& x, double& y) const;
    bool isLonePoint() const { return !path_.isEmpty() && path_.steps().back() == Path::Step::move; }
    bool lacksCurrentPoint() const { return path_.isEmpty() || path_.steps().back() == Path::Step::close; }

    const Path& path() const { return path_; }
    operator const Path&() const { return path_; }

private:
    Path path_;
};

}  // namespace folioport::graphics
