#pragma once

#include <span>
#include <vector>

#include "graphics/drawing/geometry.h"

namespace folioport::graphics {

/// Figures of straight lines, in pixels: the middle of a stroke.
class Polylines {
public:
    struct Vertex {
        Point point;
        bool withinCurve = false;  // it is no corner, so the line's join doesn't count here
    };
    struct Figure {
        std::size_t start = 0;
        std::size_t size = 0;
        bool closed = false;  // its last vertex is then its first again
    };

    void clear() {
        vertices_.clear();
        figures_.clear();
    }
    void moveTo(Point point) {
        figures_.push_back({vertices_.size()});
        lineTo(point, false);
    }
    void lineTo(Point point, bool withinCurve) {
        vertices_.push_back({point, withinCurve});
        ++figures_.back().size;
    }
    void close() {
        lineTo(vertices_[figures_.back().start].point, false);
        figures_.back().closed = true;
    }

    std::size_t vertexCount() const { return vertices_.size(); }
    std::span<const Figure> figures() const { return figures_; }
    std::span<Vertex> verticesOf(const Figure& figure) { return {&vertices_[figure.start], figure.size}; }
    std::span<const Vertex> verticesOf(const Figure& figure) const { return {&vertices_[figure.start], figure.size}; }

private:
    std::vector<Vertex> vertices_;
    std::vector<Figure> figures_;
};

}  // namespace folioport::graphics
