/*
 * Builds one period of a pattern from its painted cell. The constructor first folds the cell into
 * the period, laying what reaches beyond it under what is already there. Where a pixel spans
 * several texels, it then replaces each texel by an average over its neighbours. Folding has to
 * come first, since the averages must see the overlaps. Colours aren't premultiplied, so both
 * steps weight them by alpha in the same kind of sum.
 */
#include "components/pdfreader/patterns/tiles/TileTexture.h"

#include "graphics/raster/pixels/bytes.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

using graphics::Rgba;

/// Texels added up, each colour weighted by its alpha.
struct TexelSum {
    std::uint32_t red = 0, green = 0, blue = 0, alpha = 0;

    void add(Rgba color, std::uint32_t weight) {
        add({color.red * weight, color.green * weight, color.blue * weight, weight});
    }
    void add(const TexelSum& other) {
        *this = {red + other.red, green + other.green, blue + other.blue, alpha + other.alpha};
    }
    Rgba average(std::uint32_t count) const {
        // Colours are divided by the summed alpha, and only the alpha by the count: one opaque red
        // texel among 16 clear black ones' places gives red 255 with alpha 16, not a darker red.
        const float share = alpha > 0 ? 1.f / alpha : 0;
        const auto byte = [](float level) { return static_cast<std::uint8_t>(level + 0.5f); };
        return {byte(red * share), byte(green * share), byte(blue * share), byte(static_cast<float>(alpha) / count)};
    }
};

Rgba texelOver(Rgba upper, Rgba lower) {
    if (lower.alpha == 0) return upper;
    TexelSum sum;
    sum.add(upper, upper.alpha);
    sum.add(lower, graphics::byteScale(lower.alpha * (graphics::fullByte - upper.alpha)));
    return sum.average(1);
}

std::int32_t texelBefore(std::int32_t index, std::int32_t length) { return (index > 0 ? index : length) - 1; }

}  // namespace

// The extra texels take what averaging spreads past the cell's end. They are clear, so the first
// texels find nothing when they look back around the edge. The size of texels_ is computed from
// width_ and height_, which therefore must stay declared before it.
TileTexture::TileTexture(const TileGrid& grid, const graphics::SBitmap& cell, const std::stop_token& stop)
    : grid_(grid),
      width_(std::min(grid.x.period, cell.width() + grid.texelsAcrossPixel)),
      height_(std::min(grid.y.period, cell.height() + grid.texelsAcrossPixel)),
      texels_(indexOf(0, height_), Rgba{0, 0, 0, 0}) {
    fold(cell, stop);
    if (grid.texelsAcrossPixel > 1) average(stop);
}

/// Where a cell is larger than its step, the later copy lies on top; it meets the period with an earlier part of
/// itself.
void TileTexture::fold(const graphics::SBitmap& cell, const std::stop_token& stop) {
    std::vector<Rgba> colors(cell.width());
    for (std::int32_t y = 0; y < cell.height(); ++y) {
        if (stop.stop_requested()) throw Cancelled();
        cell.readPixels(0, y, colors);
        Rgba* const row = &texels_[indexOf(0, y % height_)];
        // A cell 10 wide on a width of 4 comes in pieces that start at 0, 4 and 8, the last one 2
        // wide.
        for (std::int32_t start = 0; start < cell.width(); start += width_) {
            const std::int32_t count = std::min(width_, cell.width() - start);
            for (std::int32_t x = 0; x < count; ++x) {
                row[x] = row[x].alpha == 0 ? colors[start + x] : texelOver(row[x], colors[start + x]);
            }
        }
    }
}

void TileTexture::average(const std::stop_token& stop) {
    const std::int32_t window = grid_.texelsAcrossPixel;
    std::vector<Rgba> averages(texels_.size());
    // Summing the rows by column first takes 4 + 4 additions a texel for a window of 4, instead of
    // 16.
    std::vector<TexelSum> columns(width_);
    for (std::int32_t y = 0; y < height_; ++y) {
        if (stop.stop_requested()) throw Cancelled();
        std::ranges::fill(columns, TexelSum());
        for (std::int32_t i = 0, row = y; i < window; ++i, row = texelBefore(row, height_)) {
            const Rgba* const texels = &texels_[indexOf(0, row)];
            for (std::int32_t x = 0; x < width_; ++x) columns[x].add(texels[x], texels[x].alpha);
        }
        for (std::int32_t x = 0; x < width_; ++x) {
            TexelSum sum;
            for (std::int32_t i = 0, column = x; i < window; ++i, column = texelBefore(column, width_)) {
                sum.add(columns[column]);
            }
            averages[indexOf(x, y)] = sum.average(window * window);
        }
    }
    texels_ = std::move(averages);
}

}  // namespace folioport::pdfreader
