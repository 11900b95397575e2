/*
 * Follows each figure with a cursor in the dash pattern and writes every dash as an open figure.
 * Lengths are measured through the inverse of toPixels, while the points stay in pixels. The view
 * splits each line: the cursor jumps over the unseen parts, and only the seen part is cut. Cursor
 * and drawing_ carry over from line to line, so a dash can bend around a corner. The number of
 * dashes is estimated before the first is made, and checked again during the work.
 */
#include "graphics/raster/shapes/applyDashes.h"

#include "graphics/raster/shapes/flatten.h"

namespace folioport::graphics {
namespace {

constexpr double dotLength = 1e-4;  // pixels: enough to give the caps of a dash without length their direction

/// A place in a pattern of dashes and gaps.
class DashCursor {
public:
    explicit DashCursor(const std::vector<double>& ends) : ends_(ends) {}

    bool inDash() const { return index_ % 2 == 0; }
    /// Up to the end of this dash or gap.
    double remaining() const { return ends_[index_] - position_; }

    void moveTo(double position) {
        position_ = std::fmod(position, ends_.back());
        if (position_ < 0) position_ += ends_.back();
        // A tiny negative position plus the period can round to the period itself, which no entry
        // of ends_ exceeds.
        if (!(position_ < ends_.back())) position_ = 0;
        // With ends 3 and 5, position 3 is the start of the gap, and -1 has become 4, with 1
        // remaining. Zero is treated apart because upper_bound() would pass over a first dash
        // without length.
        index_ = position_ > 0 ? std::ranges::upper_bound(ends_, position_) - ends_.begin() : 0;
    }
    void skip(double length) { moveTo(position_ + length); }
    /// By no more than remains.
    void advance(double length) { position_ += length; }
    void next() {
        index_ = (index_ + 1) % ends_.size();
        // Taken from the table, so that rounding errors of advance() don't pile up.
        position_ = index_ > 0 ? ends_[index_ - 1] : 0;
    }

private:
    const std::vector<double>& ends_;
    double position_ = 0;
    std::size_t index_ = 0;
};

class Dasher {
public:
    Dasher(const LineStyle& style, const Matrix& fromPixels, const Box& view, std::size_t mostDashes, Polylines& dashes)
        : phase_(style.dashPhase),
          measure_{fromPixels.a, fromPixels.b, fromPixels.c, fromPixels.d},
          view_(view),
          mostDashes_(mostDashes),
          cursor_(*style.dashEnds),
          dashes_(dashes) {}

    bool dash(std::span<const Polylines::Vertex> vertices) {
        // The pattern starts anew with each figure.
        cursor_.moveTo(phase_);
        drawing_ = false;
        for (std::size_t i = 1; i < vertices.size(); ++i) {
            if (!dashLine(vertices[i - 1].point, vertices[i])) return false;
        }
        return true;
    }

private:
    bool dashLine(Point from, const Polylines::Vertex& to) {
        const Point way = to.point - from;
        const double length = lengthOf(measure_(way));
        const std::optional<LinePart> seen = partInside(from, to.point, view_);
        if (!seen) {
            skip(length);
            return true;
        }
        skip(length * seen->from);
        const Polylines::Vertex end = seen->to < 1 ? Polylines::Vertex{from + way * seen->to} : to;
        if (!dashSeenLine(from + way * seen->from, end)) return false;
        skip(length * (1 - seen->to));
        return true;
    }

    void skip(double length) {
        // Where nothing is skipped, drawing_ must stay as it is, or a dash would break at each
        // corner.
        if (!(length > 0)) return;
        cursor_.skip(length);
        // The dash is already written up to the cut; if it comes back into view, it begins as
        // another figure.
        drawing_ = false;
    }

    bool dashSeenLine(Point from, const Polylines::Vertex& to) {
        const Point way = to.point - from;
        const double length = lengthOf(measure_(way));
        if (cursor_.inDash() && !drawing_) begin(from);
        double done = 0;
        // With ends 3 and 5, a line of length 10 from the pattern's start gets dashes at 0–3 and
        // 5–8. The gap that ends exactly at 10 is left to the next line, which then begins its
        // dash at the corner.
        while (length > 0 && length - done > cursor_.remaining()) {
            done += cursor_.remaining();
            const Point point = from + way * (done / length);
            cursor_.next();
            cursor_.inDash() ? begin(point) : end(point, way);
            if (dashes_.figures().size() > mostDashes_) return false;
        }
        cursor_.advance(length - done);
        if (drawing_) dashes_.lineTo(to.point, to.withinCurve);
        return true;
    }

    void begin(Point point) {
        dashes_.moveTo(point);
        dashStart_ = point;
        drawing_ = true;
    }

    void end(Point point, Point way) {
        // StrokeOutliner drops segments shorter than 1e-6 pixels, so a dash without length is
        // stretched along its line.
        dashes_.lineTo(point == dashStart_ ? point + way * (dotLength / lengthOf(way)) : point, false);
        drawing_ = false;
    }

    double phase_;
    Matrix measure_;
    Box view_;
    std::size_t mostDashes_;
    DashCursor cursor_;
    Polylines& dashes_;
    bool drawing_ = false;
    Point dashStart_;
};

/// What even dashes would come to, without those outside the view.
double dashesOn(const Polylines& lines, const std::vector<double>& dashEnds, const Matrix& fromPixels,
                const Box& view) {
    const Matrix measure{fromPixels.a, fromPixels.b, fromPixels.c, fromPixels.d};
    double length = 0;
    for (const Polylines::Figure& figure : lines.figures()) {
        const auto vertices = lines.verticesOf(figure);
        for (std::size_t i = 1; i < vertices.size(); ++i) {
            const Point from = vertices[i - 1].point, to = vertices[i].point;
            if (const auto seen = partInside(from, to, view))
                length += lengthOf(measure(to - from)) * (seen->to - seen->from);
        }
    }
    // Ends 3, 5, 6 and 8 hold two dashes in a period of 8, so a visible length of 100 counts as
    // 25.
    return length / dashEnds.back() * (dashEnds.size() / 2.0);
}

}  // namespace

bool applyDashes(const Polylines& lines, const LineStyle& style, const Matrix& toPixels, const Box& view,
                 std::size_t mostDashes, Polylines& dashes) {
    const std::optional<Matrix> fromPixels = toPixels.inverse();
    // Without an inverse the lengths can't be measured, and the lines stay solid.
    if (!fromPixels || dashesOn(lines, *style.dashEnds, *fromPixels, view) > mostDashes) return false;
    Dasher dasher(style, *fromPixels, view, mostDashes, dashes);
    return std::ranges::all_of(lines.figures(),
                               [&](const Polylines::Figure& figure) { return dasher.dash(lines.verticesOf(figure)); });
}

}  // namespace folioport::graphics
