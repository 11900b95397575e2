#include "graphics/raster/shapes/SScanner.h"

#include <bit>

namespace folioport::graphics {
namespace {

/// Every band costs a step for each edge, so in a crowded row the ends of edges are placed less exactly: down to a
/// sixteenth of the row, and only with thousands of edges, which the eye can't tell apart anyway, down to all of it.
double thinnestBand(std::size_t edges) {
    constexpr std::size_t stepsOfRow = 256;
    const std::size_t crowded = std::min(1 + edges / 4, stepsOfRow / 16), packed = std::min(edges / 128, stepsOfRow);
    return static_cast<double>(std::max(crowded, packed)) / stepsOfRow;
}

// Nanoseconds.
constexpr double costOfRow = 90;
constexpr double costOfEdge = 30;  // to make it, and to find its place among the others
constexpr double costOfEdgeInBand = 8;
constexpr double costOfSortingStep = 4;
constexpr double costOfCell = 1.5;

double costOfSorting(std::size_t edges) { return costOfSortingStep * std::bit_width(edges); }

/// So thin a band may have edges that cross.
double crossingBand(std::size_t edges) { return std::max(thinnestBand(edges), 1.0 / 64); }

}  // namespace

void SScanner::start(const Path& path, const Matrix& toPixels, double tolerance, FillRule rule, const PixelBox& box,
                     bool antialias) {
    edgeList_.build(path, toPixels, tolerance, box);
    waiting_ = edgeList_.edges();
    work_.countEach(waiting_.size(), costOfEdge);
    active_.clear();
    box_ = box;
    windingMask_ = rule == FillRule::evenOdd ? 1 : ~0;
    antialias_ = antialias;
    row_ = box.top - 1;
    coverage_.setColumns(box.left, box.right);
}

bool SScanner::nextRow() {
    ++row_;
    if (active_.empty()) {
        if (waiting_.empty()) return false;
        row_ = std::max(row_, pixelAt(waiting_.front().top));
    }
    if (row_ >= box_.bottom || isStopped()) return false;
    spans_.clear();
    work_.count(costOfRow);
    antialias_ ? coverRow() : touchRow();
    return true;
}

void SScanner::coverRow() {
    const double rowBottom = row_ + 1;
    double tallest = 1;  // shrinks towards a crossing, and grows again behind it
    for (double top = row_; top < rowBottom;) {
        // The edges of a band are those that meet one line, so they always make a closed border.
        const double thinnest = thinnestBand(active_.size());
        const double nextChange = activateAt(top + thinnest / 2);
        const double height = std::min({std::max(nextChange - top, thinnest), tallest, rowBottom - top});
        if (placeInBand(top, top + height)) {
            tallest = std::min(2 * tallest, 1.0);
        } else if (const double crossing = crossingBand(active_.size()); height > crossing) {
            tallest = std::max(height / 2, crossing);
            continue;
        }
        addBorders(height);
        top += height;
    }
    coverage_.takeSpans(row_, spans_);
}

/// Makes those edges the active ones that reach the height `y`, and answers where the next one begins or ends.
double SScanner::activateAt(double y) {
    for (; !waiting_.empty() && waiting_.front().top <= y; waiting_ = waiting_.subspan(1)) {
        active_.push_back({&waiting_.front(), 0, 0});
    }
    double nextChange = waiting_.empty() ? farthestPixel : waiting_.front().top;
    std::erase_if(active_, [&](const Active& active) {
        if (active.edge->bottom <= y) return true;
        nextChange = std::min(nextChange, active.edge->bottom);
        return false;
    });
    return nextChange;
}

/// Orders the edges as they lie in the band's middle. False when some cross within it.
bool SScanner::placeInBand(double top, double bottom) {
    constexpr double unseen = 1.0 / 512;
    work_.countEach(active_.size(), costOfEdgeInBand);
    for (Active& active : active_) {
        active.from = active.edge->xAt(top);
        active.to = active.edge->xAt(bottom);
    }
    sortActive();
    return std::ranges::adjacent_find(active_, [](const Active& left, const Active& right) {
               return left.from > right.from + unseen || left.to > right.to + unseen;
           }) == active_.end();
}

/// The order seldom changes, so inserting is fastest. Edges that begin lie behind all others; when many come far, they
/// are sorted apart.
void SScanner::sortActive() {
    constexpr std::size_t far = 32, few = 16;
    const auto place = [](const Active& active) { return active.from + active.to; };
    for (std::size_t next = 1; next < active_.size(); ++next) {
        const double placeOfNext = place(active_[next]);
        if (next > far && active_.size() - next > few && placeOfNext < place(active_[next - far])) {
            work_.countEach(active_.size() - next, costOfSorting(active_.size() - next));
            const auto first = active_.begin() + next;
            std::ranges::stable_sort(first, active_.end(), {}, place);
            return void(std::ranges::inplace_merge(active_, first, {}, place));
        }
        for (std::size_t i = next; i > 0 && placeOfNext < place(active_[i - 1]); --i)
            std::swap(active_[i], active_[i - 1]);
    }
}

void SScanner::addBorders(double height) {
    std::int32_t winding = 0;
    double cells = 0;
    for (const Active& active : active_) {
        const bool wasInside = isInside(winding);
        winding += active.edge->direction;
        if (isInside(winding) == wasInside) continue;
        coverage_.addBorder(active.from, active.to, wasInside ? -height : height);
        cells += std::abs(active.to - active.from);
    }
    work_.count(costOfCell * cells);
}

/// Without anti-aliasing: the pixels that an edge touches, and those between edges whose top line is inside.
void SScanner::touchRow() {
    for (; !waiting_.empty() && waiting_.front().top < row_ + 1; waiting_ = waiting_.subspan(1)) {
        active_.push_back({&waiting_.front(), 0, 0});
    }
    std::erase_if(active_, [this](const Active& active) { return active.edge->bottom < row_; });
    for (Active& active : active_) {
        const SEdge& edge = *active.edge;
        const double one = edge.top >= row_ ? edge.xTop : edge.xAt(row_), other = edge.xAt(row_ + 1);
        active.from = std::min(one, other);
        active.to = std::max(one, other);
    }
    work_.countEach(active_.size(), costOfSorting(active_.size()));
    std::ranges::sort(active_, {}, &Active::from);

    std::int32_t winding = 0;
    for (auto active = active_.begin(); active != active_.end();) {
        const std::int32_t first = pixelAt(active->from);
        std::int32_t last = first;
        for (; active != active_.end() && (isInside(winding) || pixelAt(active->from) <= last); ++active) {
            last = std::max(last, pixelAt(active->to));
            if (active->edge->top <= row_ && row_ < active->edge->bottom) winding += active->edge->direction;
        }
        const Span span = Span{first, row_, last - first + 1}.part(box_.left, box_.right);
        if (span.length > 0) spans_.push_back(span);
    }
}

}  // namespace folioport::graphics
