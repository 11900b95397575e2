/*
 * Rows are decoded from the top down by one row decoder, since each is coded as its changes
 * against the row above it.
 */
#include "components/pdfreader/filters/jbig2/bitmaps/decodeMmrBitmap.h"

#include "components/pdfreader/filters/fax/FaxRowDecoder.h"

namespace folioport::pdfreader {

JBIG2Bitmap decodeMmrBitmap(Stream& data, std::int64_t width, std::int64_t height, JBIG2Budget& budget) {
    constexpr std::int64_t mostColumns = 1 << 22;  // a row is decoded in one go, and each pixel may be a change
    constexpr std::uint32_t endMark = 0x001001;
    constexpr int endMarkBits = 24;

    requireSoundJBIG2(width <= mostColumns);
    JBIG2Bitmap bitmap(width, height, budget);
    FaxBitReader bits(data);
    FaxRowDecoder rows(width);
    for (std::int64_t y = 0; y < height; ++y) {
        budget.spend(JBIG2Budget::perRow + width);
        rows.readTwoDimensional(bits);
        rows.paint(bitmap.rowBytes(y));
    }
    if (bits.peek(endMarkBits) == endMark) bits.skip(endMarkBits);
    // The bit reader may have read ahead, and the caller may go on in the same stream, as the
    // planes of a halftone do.
    bits.giveBack();
    return bitmap;
}

}  // namespace folioport::pdfreader
