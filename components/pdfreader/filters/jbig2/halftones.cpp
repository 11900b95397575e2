/*
 * Cuts a dictionary of equally large patterns out of one wide bitmap, and fills a region by
 * placing patterns on a grid that may be slanted. The number of a cell's pattern is spread over
 * bit planes, which are all decoded before the first pattern is drawn. Marking the cells outside
 * and drawing use the same walk over the grid, so they agree on each position.
 */
#include "components/pdfreader/filters/jbig2/halftones.h"

#include "components/pdfreader/filters/jbig2/bitmaps/GenericDecoder.h"
#include "components/pdfreader/filters/jbig2/bitmaps/decodeMmrBitmap.h"
#include "components/pdfreader/filters/jbig2/symbols/SymbolCoding.h"

namespace folioport::pdfreader {

namespace {

struct HalftoneCoding {
    // The flags are taken in the order of these members, so the two mustn't be swapped. The caller
    // goes on with the bits behind them.
    bool isMmr;
    int templateNumber;

    explicit HalftoneCoding(JBIG2Flags& flags) : isMmr(flags.takeBit()), templateNumber(flags.take(2)) {}
};

/// The cells of a halftone region. Its origin and its step are in 256ths of a pixel.
struct HalftoneGrid {
    std::int64_t columns;
    std::int64_t rows;
    std::int64_t originX;
    std::int64_t originY;
    std::int64_t stepX;
    std::int64_t stepY;

    /// Calls `visit` with the column and the row of each cell, and the pixel of its upper left corner.
    template <class Visit>
    void forEachCell(JBIG2Budget& budget, Visit visit) const {
        constexpr int costOfCell = 16;
        for (std::int64_t row = 0; row < rows; ++row) {
            budget.spend(JBIG2Budget::perRow);
            for (std::int64_t column = 0; column < columns; ++column) {
                budget.spend(costOfCell);
                // With origin 0, stepX 1024 and stepY 256, the cell in column 2 of row 1 lies at x
                // = (256 + 2048) >> 8 = 9 and y = (1024 - 512) >> 8 = 2. The shift rounds down, so
                // -1 gives pixel -1 and not 0.
                visit(column, row, (originX + row * stepY + column * stepX) >> 8,
                      (originY + row * stepX - column * stepY) >> 8);
            }
        }
    }
};

// One pattern stands for the whole dictionary, as all are slices of one size. If it is 8 wide, x =
// -8 is outside, while x = -7 still shows a column.
JBIG2Bitmap cellsOutside(const JBIG2Bitmap& region, const HalftoneGrid& grid, const JBIG2Bitmap& pattern,
                         JBIG2Budget& budget) {
    JBIG2Bitmap outside(grid.columns, grid.rows, budget);
    grid.forEachCell(budget, [&](std::int64_t column, std::int64_t row, std::int64_t x, std::int64_t y) {
        if (x + pattern.width() <= 0 || x >= region.width() || y + pattern.height() <= 0 || y >= region.height())
            outside.setPixel(column, row);
    });
    return outside;
}

/// One bitmap for each bit of the cells' values, the highest first. The data have them in a Gray code.
std::vector<JBIG2Bitmap> decodeGrayPlanes(Stream& data, HalftoneCoding coding, const HalftoneGrid& grid, int count,
                                          const JBIG2Bitmap* skip, JBIG2Budget& budget) {
    GenericDecoder generic(coding.templateNumber, GenericDecoder::usualAdaptivePixels(coding.templateNumber), budget);
    std::optional<MqDecoder> decisions;
    // An MqDecoder takes bytes as soon as it is made, so with MMR there mustn't be one. Otherwise
    // a single one runs through all planes.
    if (!coding.isMmr) decisions.emplace(data);
    std::vector<JBIG2Bitmap> planes;
    while (std::ssize(planes) < count) {
        JBIG2Bitmap plane = coding.isMmr ? decodeMmrBitmap(data, grid.columns, grid.rows, budget)
                                         : generic.decode(*decisions, grid.columns, grid.rows, false, skip);
        // A plane is coded as its difference from the finished one above it: the bits 1, 1, 0
        // become 1, 0, 0, which is 4.
        if (!planes.empty()) plane.compose(planes.back(), 0, 0, JBIG2Operator::different, budget);
        planes.push_back(std::move(plane));
    }
    return planes;
}

JBIG2Bitmap decodePatternRow(Stream& data, HalftoneCoding coding, int width, int height, std::int64_t count,
                             JBIG2Budget& budget) {
    if (coding.isMmr) return decodeMmrBitmap(data, count * width, height, budget);
    AdaptivePixels adaptive = GenericDecoder::usualAdaptivePixels(coding.templateNumber);
    // The first adaptive pixel looks at the same spot in the pattern to the left.
    adaptive[0] = {-width, 0};
    MqDecoder decisions(data);
    return GenericDecoder(coding.templateNumber, adaptive, budget).decode(decisions, count * width, height);
}

}  // namespace

JBIG2PatternDict parsePatternDictionary(Stream& data, JBIG2Budget& budget) {
    JBIG2Flags flags(readUInt8(data));
    const int width = readUInt8(data);
    const int height = readUInt8(data);
    // The data give the highest number, not the count. Widening first keeps 0xFFFFFFFF from
    // wrapping to 0, and as the count is at least 1, parseHalftoneRegion finds a patterns[0].
    const std::int64_t count = std::int64_t{readUInt32(data)} + 1;
    requireSoundJBIG2(count <= std::int64_t{mostJBIG2Symbols});

    const JBIG2Bitmap row = decodePatternRow(data, HalftoneCoding(flags), width, height, count, budget);
    JBIG2PatternDict dictionary;
    for (std::int64_t i = 0; i < count; ++i)
        dictionary.patterns.push_back(row.slice(i * width, 0, width, height, budget));
    return dictionary;
}

JBIG2Bitmap parseHalftoneRegion(Stream& data, std::int64_t width, std::int64_t height,
                                const JBIG2PatternDict& dictionary, JBIG2Budget& budget) {
    JBIG2Flags flags(readUInt8(data));
    const HalftoneCoding coding(flags);
    const bool skipsOutside = flags.takeBit();
    const auto combination = static_cast<JBIG2Operator>(flags.take(3));
    JBIG2Bitmap region(width, height, budget, flags.takeBit());
    const HalftoneGrid grid{readUInt32(data), readUInt32(data), readInt32(data),
                            readInt32(data),  readUInt16(data), readUInt16(data)};

    const std::vector<JBIG2Bitmap>& patterns = dictionary.patterns;
    const auto skip = skipsOutside ? std::optional(cellsOutside(region, grid, patterns[0], budget)) : std::nullopt;
    const std::vector<JBIG2Bitmap> planes =
        decodeGrayPlanes(data, coding, grid, codeLengthFor(patterns.size()), skip ? &*skip : nullptr, budget);
    grid.forEachCell(budget, [&](std::int64_t column, std::int64_t row, std::int64_t x, std::int64_t y) {
        std::size_t gray = 0;
        for (const JBIG2Bitmap& plane : planes) gray = gray << 1 | plane.row(row).pixel(column);
        // Three planes give values up to 7, so with 5 patterns the values 5 to 7 name none, and
        // nothing is drawn for the cell.
        if (gray < patterns.size()) region.compose(patterns[gray], x, y, combination, budget);
    });
    return region;
}

}  // namespace folioport::pdfreader
