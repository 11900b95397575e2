/*
 * Turns grays into black and white by comparing each with the threshold of its cell in a square
 * tile that repeats over the bitmap. The first query builds the tile: the kind of screen settles
 * its size, its cells are ranked by when they turn white, and the ranks become thresholds, which
 * gamma and the black and white limits then bend. After that, pixelOn() and halftone() only read
 * it. A cell with a low threshold turns white at dark grays already, one with a high threshold
 * stays black longest.
 */
#include "graphics/raster/pixels/SScreen.h"

#include <bit>
#include <numeric>
#include <random>

#include "graphics/raster/pixels/bytes.h"

namespace folioport::graphics {
namespace {

constexpr std::int32_t largestScreen = 256;
constexpr std::uint8_t middleThreshold = 128;

using Thresholds = std::vector<std::uint8_t>;

/// The thresholds of `count` cells rise evenly from 1 to 255.
std::uint8_t thresholdOfRank(std::size_t rank, std::size_t count) {
    // A pixel is white from its threshold on, so a range that starts at 1 keeps gray 0 black. Four
    // cells get 1, 85, 170 and 255; a lone cell would divide by zero and gets the middle instead.
    return count > 1 ? 1 + 254 * rank / (count - 1) : middleThreshold;
}

// A clustered screen needs two equal halves, so 5 becomes 4. A dispersed one halves its steps down
// to 1 and needs a power of two, so 5 becomes 8. A stochastic one is widened until the dot radius
// is at most half of it.
std::int32_t screenSize(const SScreenParams& params) {
    const std::int32_t size = std::clamp(params.size, 1, largestScreen);
    switch (params.kind) {
        case ScreenClustered: return std::max(size / 2 * 2, 2);
        case ScreenStochasticClustered: return std::max(size, 2 * std::clamp(params.dotRadius, 0, largestScreen / 2));
        default: return std::bit_ceil(static_cast<std::uint32_t>(size));
    }
}

/// Each cell lies as far as can be from those before it: a digit of its rank, in base 4, chooses among four places.
Thresholds dispersedThresholds(std::int32_t size) {
    constexpr std::int32_t rowSteps[] = {0, 1, 1, 2}, columnSteps[] = {0, 1, 0, 1};
    Thresholds thresholds(size * size);
    for (std::size_t rank = 0; rank < thresholds.size(); ++rank) {
        std::int32_t row = size / 2, column = size / 2;
        // The lowest digit takes the longest step, so the first four ranks lie half a tile apart.
        // With size 2 the ranks 0 to 3 fill row and column (1, 1), (0, 0), (0, 1) and (1, 0). A
        // power of two as size gives each cell exactly one rank.
        for (std::size_t digits = rank, distance = size / 2; distance > 0; digits /= 4, distance /= 2) {
            row += rowSteps[digits % 4] * distance;
            column += columnSteps[digits % 4] * distance;
        }
        thresholds[row % size * size + column % size] = thresholdOfRank(rank, thresholds.size());
    }
    return thresholds;
}

/// Two round dots that grow in turn, one at the corners and one in the middle.
Thresholds clusteredThresholds(std::int32_t size) {
    const std::int32_t half = size / 2;
    // The squared distance from a cell's middle to the nearer dot, for the left half of the tile.
    // In its upper quarter the dots sit top left and bottom right, in its lower one bottom left
    // and top right, so a diagonal decides.
    const auto distanceToDot = [half](std::int32_t cell) {
        const std::int32_t x = cell % half, y = cell / half % half;
        const bool upper = cell / half < half;
        const bool leftDot = upper ? x + y < half - 1 : x < y;
        const double across = x + 0.5 - (leftDot ? 0 : half), down = y + 0.5 - (leftDot == upper ? 0 : half);
        return across * across + down * down;
    };
    std::vector<std::int32_t> leftCells(size * half);
    std::iota(leftCells.begin(), leftCells.end(), 0);
    // The furthest cells come first and get the lowest thresholds, so the dots are black and their
    // middles turn white last. Ties stay in cell order.
    std::ranges::stable_sort(leftCells, std::greater(), distanceToDot);

    Thresholds thresholds(size * size);
    std::size_t rank = 0;
    for (const std::int32_t cell : leftCells) {
        const std::int32_t x = cell % half, y = cell / half;
        thresholds[y * size + x] = thresholdOfRank(rank++, thresholds.size());
        // Half a tile down and across lies the same spot of the other dot; the next rank keeps
        // both dots equal to within a cell.
        thresholds[(y + half) % size * size + x + half] = thresholdOfRank(rank++, thresholds.size());
    }
    return thresholds;
}

/// The square around a cell of a screen, whose sides meet.
template <class Visit>
void forCellsAround(std::int32_t cell, std::int32_t radius, std::int32_t size, Visit visit) {
    // Adding the size before the remainder avoids negative indexes while the radius doesn't exceed
    // the size. A square wider than the tile visits some cells twice, so a visit must bear
    // repeating.
    for (std::int32_t down = -radius; down <= radius; ++down) {
        for (std::int32_t across = -radius; across <= radius; ++across) {
            visit((cell / size + down + size) % size * size + (cell % size + across + size) % size);
        }
    }
}

/// Cells at random that keep a distance from each other; the same on every machine.
std::vector<std::int32_t> scatteredDots(std::int32_t size, std::int32_t radius) {
    std::vector<std::int32_t> cells(size * size), dots;
    std::iota(cells.begin(), cells.end(), 0);
    std::minstd_rand random(123);
    // Shuffled by hand, because the standard fixes the numbers of minstd_rand but not the order
    // that std::shuffle makes of them.
    for (std::size_t i = 0; i < cells.size(); ++i) std::swap(cells[i], cells[i + random() % (cells.size() - i)]);

    std::vector<bool> taken(cells.size());
    for (const std::int32_t cell : cells) {
        // A free cell is more than the radius away from the dots so far, across or down. In the
        // end none is free, so each cell has a dot within the radius both ways.
        if (taken[cell]) continue;
        dots.push_back(cell);
        forCellsAround(cell, radius, size, [&](std::int32_t near) { taken[near] = true; });
    }
    return dots;
}

/// Each cell belongs to the nearest dot, which grows from its middle.
Thresholds stochasticThresholds(std::int32_t size, std::int32_t radius) {
    const auto distance = [size](std::int32_t one, std::int32_t other) {
        const std::int32_t across = std::abs(one % size - other % size), down = std::abs(one / size - other / size);
        // The way over the tile's edge may be shorter: with size 10, columns 1 and 9 are 2 apart,
        // not 8.
        const std::int32_t x = std::min(across, size - across), y = std::min(down, size - down);
        return x * x + y * y;
    };
    const std::vector<std::int32_t> dots = scatteredDots(size, radius);
    std::vector<std::int32_t> nearestDots(size * size, -1);
    const std::int32_t reach = std::min(2 * radius, size / 2);  // no cell is further from a dot, either way
    for (const std::int32_t dot : dots) {
        forCellsAround(dot, reach, size, [&](std::int32_t cell) {
            std::int32_t& nearest = nearestDots[cell];
            if (nearest < 0 || distance(cell, dot) < distance(cell, nearest)) nearest = dot;
        });
    }
    std::vector<std::vector<std::int32_t>> regions(size * size);
    // This needs a dot for each cell, as -1 would be no index; the reach above ensures it.
    for (std::int32_t cell = 0; cell < size * size; ++cell) regions[nearestDots[cell]].push_back(cell);

    Thresholds thresholds(size * size);
    for (const std::int32_t dot : dots) {
        std::vector<std::int32_t>& region = regions[dot];
        std::ranges::stable_sort(region, {}, [&](std::int32_t cell) { return distance(cell, dot); });
        for (std::size_t rank = 0; rank < region.size(); ++rank) {
            // The dot's own cell gets 255 and the last of its region 1; a region of one cell gets
            // 128. Each region spans the range by itself, so the dots grow together.
            thresholds[region[rank]] = 256 - thresholdOfRank(rank, region.size());
        }
    }
    return thresholds;
}

Thresholds thresholdsOf(const SScreenParams& params, std::int32_t size) {
    switch (params.kind) {
        case ScreenClustered: return clusteredThresholds(size);
        case ScreenStochasticClustered: return stochasticThresholds(size, std::clamp(params.dotRadius, 0, size / 2));
        default: return dispersedThresholds(size);
    }
}

}  // namespace

const SScreen::Cells& SScreen::cells() const {
    // If building throws, the flag stays unset and the next call tries again.
    std::call_once(built_, [this] {
        cells_.size = screenSize(params_);
        cells_.thresholds = thresholdsOf(params_, cells_.size);
        // At least 1, so that gray 0 stays black; white is then raised to black if need be, since
        // clamp() requires ordered limits.
        const std::uint8_t black = std::max<std::uint8_t>(byteOfShare(params_.blackThreshold), 1);
        const std::uint8_t white = std::max(byteOfShare(params_.whiteThreshold), black);
        for (std::uint8_t& threshold : cells_.thresholds) {
            // A gamma above 1 lowers the thresholds and so lightens: with 2, 128 becomes 64.
            threshold = std::clamp(byteOfShare(std::pow(threshold / 255.0, params_.gamma)), black, white);
        }
        cells_.lowest = std::ranges::min(cells_.thresholds);
        cells_.highest = std::ranges::max(cells_.thresholds);
    });
    return cells_;
}

bool SScreen::pixelOn(std::int32_t x, std::int32_t y, std::uint8_t gray) const {
    const Cells& screen = cells();
    // Remainders of negative coordinates are negative, and abs() brings them back into the tile:
    // with size 4, x = -1 reads column 1.
    return gray >= screen.thresholds[std::abs(y % screen.size) * screen.size + std::abs(x % screen.size)];
}

void SScreen::halftone(std::int32_t x, std::int32_t y, const std::uint8_t* grays, std::int32_t count,
                       std::uint8_t* row) const {
    const Cells& screen = cells();
    // Neither x nor y may be negative here, as the remainders are used as they come.
    const std::uint8_t* const thresholds = &screen.thresholds[y % screen.size * screen.size];
    for (std::int32_t i = 0, column = x % screen.size; i < count; ++i) {
        setBit(row, x + i, grays[i] >= thresholds[column]);
        if (++column == screen.size) column = 0;
    }
}

}  // namespace folioport::graphics
