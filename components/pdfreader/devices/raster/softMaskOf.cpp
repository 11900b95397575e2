/*
 * Turns a group's pixels into a mask with one byte for each. The alpha or the luminosity of a
 * pixel picks an entry of a table that holds the transfer function's results, so the function runs
 * 256 times however large the group is.
 */
#include "components/pdfreader/devices/raster/softMaskOf.h"

#include <array>

#include "components/pdfreader/functions/Function.h"

namespace folioport::pdfreader {
namespace {

// The weights add up to 100 and the 50 rounds, so white gives 255 and pure red 77.
std::uint8_t luminosityOf(int red, int green, int blue) { return (30 * red + 59 * green + 11 * blue + 50) / 100; }

std::array<std::uint8_t, 256> transferTable(const Function* transfer) {
    std::array<std::uint8_t, 256> table;
    for (std::size_t value = 0; value < table.size(); ++value) {
        // The result starts as the level itself, so without a function the table changes nothing.
        double level = value / 255.0, result = level;
        if (transfer) transfer->evaluate({&level, 1}, {&result, 1});
        table[value] = colorComponentToByte(toFixed(result));
    }
    return table;
}

}  // namespace

graphics::SoftMask softMaskOf(const graphics::SBitmap& group, const SoftMaskRule& rule) {
    const std::array<std::uint8_t, 256> transfer = transferTable(rule.transfer);
    const int width = group.width();
    auto mask = std::make_shared<graphics::SBitmap>(width, group.height(), 1, graphics::ModeMono8, false);
    // The bitmap tells of a failure by its status, so this must come before any row is written.
    if (mask->status() != graphics::RasterOk) throw std::bad_alloc();
    for (int y = 0; y < group.height(); ++y) {
        std::uint8_t* const values = mask->row(y);
        if (rule.byAlpha) {
            std::transform(group.alphaRow(y), group.alphaRow(y) + width, values,
                           [&](int alpha) { return transfer[alpha]; });
            continue;
        }
        const std::uint8_t* pixel = group.row(y);
        for (int x = 0; x < width; ++x, pixel += 3) values[x] = transfer[luminosityOf(pixel[0], pixel[1], pixel[2])];
    }
    const graphics::Rgba backdrop = graphics::Rgba::from(rule.backdrop, 255);
    // By alpha the backdrop counts as 0, yet it still goes through the table: an inverting
    // function makes it 255.
    return {std::move(mask), 0, 0,
            transfer[rule.byAlpha ? 0 : luminosityOf(backdrop.red, backdrop.green, backdrop.blue)]};
}

}  // namespace folioport::pdfreader
