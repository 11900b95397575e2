#pragma once

#include <stop_token>
#include <vector>

#include "components/pdfreader/patterns/shadings/ShadingColors.h"
#include "graphics/drawing/Workload.h"
#include "graphics/drawing/geometry.h"

namespace folioport::pdfreader {

/// A corner of a triangle, in device space.
struct ShadedPoint {
    graphics::Point point;
    Shade shade;
};

/// The box around the points, of which there is at least one.
graphics::Box boundsOf(std::span<const graphics::Point> points);
/// The next whole number, at least 1 and at most `most`.
int stepsFor(double wanted, int most);
/// Into how many pieces to cut a length in device space, so that colours run evenly within each.
int stepsOfColor(double length);

/// Takes the triangles that a shading is cut into, as far as they may be seen and up to a bound on the work.
class MeshCutter {
public:
    MeshCutter(const graphics::Matrix& toDevice, const graphics::Box& view, std::stop_token stop,
               const graphics::Workload& work);
    virtual ~MeshCutter() = default;

    /// From the shading's space.
    const graphics::Matrix& toDevice() const { return toDevice_; }
    /// In device space; nothing is seen outside of it.
    const graphics::Box& view() const { return view_; }
    bool sees(const graphics::Box& box) const;
    /// No more triangles are taken then.
    bool isExhausted() const { return workLeft_ < 0; }
    /// Throws Cancelled, as adding a triangle does too.
    void checkStop() const;

    void addTriangle(const ShadedPoint& a, const ShadedPoint& b, const ShadedPoint& c);
    /// A surface over the unit square, row by row: `pointAt(u, v)` gives a ShadedPoint.
    template <class PointAt>
    void addGrid(int columns, int rows, PointAt&& pointAt) {
        for (int row = 0; row <= rows && !isExhausted(); ++row) {
            std::swap(previousRow_, row_);
            row_.resize(columns + 1);
            for (int column = 0; column <= columns; ++column) {
                row_[column] = pointAt(static_cast<double>(column) / columns, static_cast<double>(row) / rows);
            }
            if (row > 0) addStrip();
        }
    }

protected:
    /// Its corners are finite.
    virtual void paint(const ShadedPoint& a, const ShadedPoint& b, const ShadedPoint& c) = 0;
    /// One unit is what it takes to set a pixel.
    void spend(double work) {
        workLeft_ -= work;
        work_.count(nanosecondsOfWork * work);
    }

private:
    static constexpr double nanosecondsOfWork = 2;

    void addStrip();

    graphics::Matrix toDevice_;
    graphics::Box view_;
    std::stop_token stop_;
    graphics::Workload work_;
    double workLeft_;
    std::vector<ShadedPoint> previousRow_, row_;
};

}  // namespace folioport::pdfreader
