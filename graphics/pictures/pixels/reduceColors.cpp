/*
 * Gives an `rgb` picture a palette of its own in two passes over its pixels. The first sums up the
 * pixels of each cell; groupCells() then sorts the cells into groups in place, and each group
 * becomes a colour. The second pass finds each pixel's palette position in a table by the number
 * of its cell, so both passes have to number the cells by cellOf(). The groups only point into the
 * vector of cells, which must outlive them and keep its size.
 */
#include <algorithm>
#include <cmath>
#include <span>

#include "graphics/pictures/pixels/IndexedPicture.h"
#include "platform/object/Failure.h"

// Colours are counted in the cells of a grid. All cells begin in one group; the group whose colours lie farthest from
// their mean is cut in two until the palette is full.

namespace folioport::graphics {

namespace {

constexpr int cellBits = 6;  // for each channel
// Black and white have numbers behind the 262144 cells of the grid, so that near-black and
// near-white pixels don't mix with them.
constexpr std::uint32_t blackCell = 1 << 3 * cellBits;
constexpr std::uint32_t whiteCell = blackCell + 1;

std::uint32_t cellOf(const std::uint8_t* pixel) {
    if ((pixel[0] & pixel[1] & pixel[2]) == 255) return whiteCell;
    if ((pixel[0] | pixel[1] | pixel[2]) == 0) return blackCell;
    constexpr int dropped = 8 - cellBits;
    // A pixel of 200, 100, 50 keeps 50, 25 and 12 of its channels and falls into cell 50 * 4096 +
    // 25 * 64 + 12 = 206412.
    return (pixel[0] >> dropped) << 2 * cellBits | (pixel[1] >> dropped) << cellBits | pixel[2] >> dropped;
}

/// The pixels that fall into one cell.
struct Cell {
    std::uint32_t number = 0;
    std::uint32_t count = 0;
    std::array<std::uint64_t, 3> sums{};

    // Needs a count above 0; countColors() drops the empty cells before anyone asks.
    double mean(int channel) const { return static_cast<double>(sums[channel]) / count; }
};

/// The cells that share one colour of the palette.
struct CellGroup {
    std::span<Cell> cells;
    std::array<double, 3> mean{};
    int widestChannel = 0;
    double error = 0;  // the sum of all squared distances from the mean

    // `members` must not be empty, or the mean would be a division by 0.
    explicit CellGroup(std::span<Cell> members) : cells(members) {
        double count = 0;
        for (const Cell& cell : cells) {
            count += cell.count;
            for (int channel = 0; channel < 3; ++channel) mean[channel] += static_cast<double>(cell.sums[channel]);
        }
        for (double& channel : mean) channel /= count;
        std::array<double, 3> errors{};
        for (const Cell& cell : cells) {
            for (int channel = 0; channel < 3; ++channel) {
                const double distance = cell.mean(channel) - mean[channel];
                // Each cell counts as if all its pixels had its mean colour, weighted by their
                // number; the spread within a cell is left out.
                errors[channel] += cell.count * distance * distance;
            }
        }
        widestChannel = static_cast<int>(std::ranges::max_element(errors) - errors.begin());
        error = errors[0] + errors[1] + errors[2];
    }

    IndexedPicture::Color color() const {
        const auto rounded = [&](int channel) { return static_cast<std::uint8_t>(std::lround(mean[channel])); };
        return {rounded(0), rounded(1), rounded(2), 255};
    }
};

/// Calls `work` with each pixel in turn.
template <class Work>
void forEachPixel(const Picture& picture, const std::stop_token& stop, Work&& work) {
    const auto* pixel = reinterpret_cast<const std::uint8_t*>(picture.bytes.data());
    for (std::int32_t y = 0; y < picture.height; ++y) {
        // Rows of three bytes for each pixel follow each other without gaps, so the pointer just
        // runs on.
        if (stop.stop_requested()) throw Cancelled();
        for (std::int32_t x = 0; x < picture.width; ++x, pixel += 3) work(pixel);
    }
}

/// The cells that have pixels, in the order of their numbers.
std::vector<Cell> countColors(const Picture& picture, const std::stop_token& stop) {
    std::vector<Cell> cells(whiteCell + 1);
    forEachPixel(picture, stop, [&](const std::uint8_t* pixel) {
        const std::uint32_t number = cellOf(pixel);
        Cell& cell = cells[number];
        cell.number = number;
        ++cell.count;
        for (int channel = 0; channel < 3; ++channel) cell.sums[channel] += pixel[channel];
    });
    // Keeps the order, so black and white, if present, are the last cells. groupCells() relies on
    // that.
    std::erase_if(cells, [](const Cell& cell) { return cell.count == 0; });
    return cells;
}

std::vector<CellGroup> groupCells(std::span<Cell> cells) {
    std::vector<CellGroup> groups;
    // Takes white and black off the end, each as a group of its own. Their means are exact, so
    // both stay pure in the palette.
    for (; !cells.empty() && cells.back().number >= blackCell; cells = cells.first(cells.size() - 1)) {
        groups.emplace_back(cells.last(1));
    }
    if (!cells.empty()) groups.emplace_back(cells);
    while (groups.size() < IndexedPicture::mostColors) {
        CellGroup& worst = *std::ranges::max_element(groups, {}, &CellGroup::error);
        // Copied, because `worst` is overwritten before the upper part is used.
        const std::span<Cell> whole = worst.cells;
        const std::span<Cell> upper = std::ranges::partition(
            whole, [&](const Cell& cell) { return cell.mean(worst.widestChannel) < worst.mean[worst.widestChannel]; });
        // When even the worst group can't be divided, as with a single cell, the palette stays
        // shorter.
        if (upper.empty() || upper.size() == whole.size()) break;
        // Has to come before emplace_back(), which may move the groups and leave `worst` dangling.
        worst = CellGroup(whole.first(whole.size() - upper.size()));
        groups.emplace_back(upper);
    }
    return groups;
}

}  // namespace

IndexedPicture reduceColors(const Picture& picture, const std::stop_token& stop) {
    std::vector<Cell> cells = countColors(picture, stop);

    IndexedPicture indexed;
    std::string positions(whiteCell + 1, 0);
    for (const CellGroup& group : groupCells(cells)) {
        // The palette's size before push_back() is the position that this group's colour is about
        // to get. Cells without pixels keep 0, but no pixel looks them up.
        for (const Cell& cell : group.cells) positions[cell.number] = static_cast<char>(indexed.palette.size());
        indexed.palette.push_back(group.color());
    }
    indexed.pixels.resize(std::size_t(picture.width) * picture.height);
    // The lambda keeps its own write position, which is right only because forEachPixel() goes
    // through the pixels in order.
    forEachPixel(picture, stop, [&, position = indexed.pixels.data()](const std::uint8_t* pixel) mutable {
        *position++ = positions[cellOf(pixel)];
    });
    return indexed;
}

}  // namespace folioport::graphics
