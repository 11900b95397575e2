/*
 * Turns the borders of one row into spans by summing differences. addBorder() spreads a border's
 * height over the steps of the pixels it passes and marks them as bits; takeSpans() visits the
 * marked steps from left to right, and their running sum is the coverage. setColumns() must come
 * first, and while no borders are waiting, since it changes which column cell 0 stands for. Spans
 * point into `coverage_`, which the next row overwrites.
 */
#include "graphics/raster/shapes/CoverageRow.h"

#include <bit>
#include <utility>

#include "graphics/raster/pixels/bytes.h"

namespace folioport::graphics {
namespace {

constexpr std::size_t cellsOfWord = 64;
constexpr std::int32_t spareCells = 4;        // on each side: the margin, a step behind it, and rounding errors
constexpr std::size_t shortestWholeSpan = 8;  // for fewer pixels a span of their own doesn't pay

}  // namespace

void CoverageRow::setColumns(std::int32_t left, std::int32_t right) {
    left_ = left;
    right_ = right;
    origin_ = left - spareCells;
    const std::size_t cells = right - left + 2 * spareCells;
    // The buffers only grow. Columns 10 to 20 need 18 cells, and column 10 is cell 4.
    if (cells <= steps_.size()) return;
    steps_.resize(cells);
    coverage_.resize(cells);
    touched_.resize(cells / cellsOfWord + 1);
}

void CoverageRow::addBorder(double xTop, double xBottom, double height) {
    const double from = std::min(xTop, xBottom) - origin_, to = std::max(xTop, xBottom) - origin_;
    const auto first = static_cast<std::int32_t>(from), last = static_cast<std::int32_t>(to);
    firstTouched_ = std::min<std::size_t>(firstTouched_, first);
    lastTouched_ = std::max<std::size_t>(lastTouched_, last + 1);
    // Marks one cell more than the line reaches, since addInCell() also writes to the cell behind.
    for (std::size_t cell = first; cell <= last + 1u; ++cell) {
        touched_[cell / cellsOfWord] |= std::uint64_t{1} << cell % cellsOfWord;
    }
    if (first == last) return addInCell(first, (from + to) / 2 - first, height);

    // From 4.5 to 6.5 with height 1, the middle cell gets 0.5 of the height and the outer two 0.25
    // each. The running sum over cells 4 to 7 is then 0.0625, 0.5, 0.9375 and 1.
    const double heightOfCell = height / (to - from), inFirst = first + 1 - from, inLast = to - last;
    addInCell(first, 1 - inFirst / 2, heightOfCell * inFirst);
    for (std::int32_t cell = first + 1; cell < last; ++cell) addInCell(cell, 0.5, heightOfCell);
    addInCell(last, inLast / 2, heightOfCell * inLast);
}

// `middle` is the line's mean distance from the cell's left side, so 1 - middle of the cell lies
// right of it. The rest goes to the next step, from which on the whole height counts.
void CoverageRow::addInCell(std::size_t cell, double middle, double height) {
    steps_[cell] += static_cast<float>(height * (1 - middle));
    steps_[cell + 1] += static_cast<float>(height * middle);
}

void CoverageRow::takeSpans(std::int32_t y, std::vector<Span>& spans) {
    std::uint8_t* const coverage = coverage_.data();
    float* const steps = steps_.data();
    const auto append = [&](std::size_t from, std::size_t to, const std::uint8_t* shares) {
        const Span span{origin_ + static_cast<std::int32_t>(from), y, static_cast<std::int32_t>(to - from), shares};
        if (const Span inside = span.part(left_, right_); inside.length > 0) spans.push_back(inside);
    };

    float sum = 0;
    std::uint8_t share = 0;                                   // of the pixel before `next`
    std::size_t start = firstTouched_, next = firstTouched_;  // of the span that is growing
    // In an empty row the first index is the largest number there is, so the loop doesn't run.
    for (std::size_t word = firstTouched_ / cellsOfWord; word <= lastTouched_ / cellsOfWord; ++word) {
        for (std::uint64_t bits = std::exchange(touched_[word], 0); bits != 0; bits &= bits - 1) {
            const std::size_t cell = word * cellsOfWord + std::countr_zero(bits);
            // The span is cut only at a gap without coverage or at a long full one. Pixel next - 1
            // already has the gap's share, so the first span ends before it; when full, it opens
            // the second, which needs no coverage.
            if (cell > next && (share == 0 || (share == fullByte && cell - next >= shortestWholeSpan))) {
                append(start, next - 1, coverage + start);
                if (share == fullByte) append(next - 1, cell, nullptr);
                start = cell;
            } else if (cell > next) {
                std::fill(coverage + next, coverage + cell, share);
            }
            sum += std::exchange(steps[cell], 0);
            share = static_cast<std::uint8_t>(std::clamp(static_cast<int>(sum * fullByte + 0.5f), 0, 255));
            coverage[cell] = share;
            next = cell + 1;
        }
    }
    if (next > start) append(start, next - 1, coverage + start);  // behind the last border nothing is covered
    firstTouched_ = -1;
    lastTouched_ = 0;
}

}  // namespace folioport::graphics
