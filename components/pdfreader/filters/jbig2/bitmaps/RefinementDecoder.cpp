/*
 * Decodes a bitmap as a changed copy of a reference bitmap. The context of a pixel joins
 * neighbours that are already decoded with pixels around the same place in the reference. decode
 * goes through the rows and keeps the state of typical prediction; decodeRow moves windows of
 * three pixels along the rows it needs. The contexts live on between calls, so the order of the
 * bitmaps matters.
 */
#include "components/pdfreader/filters/jbig2/bitmaps/RefinementDecoder.h"

namespace folioport::pdfreader {

namespace {

// These must match the shifts in contextAt, as they set the size of the context table: there the
// highest bit is 12 for the large template and 9 for the small one.
constexpr int largeRefinementBits = 13;
constexpr int smallRefinementBits = 10;
// Both have only the middle pixel of the reference black.
constexpr std::uint32_t largeTypicalContext = 0x0040;
constexpr std::uint32_t smallTypicalContext = 0x0008;

/// Three pixels that move along a row.
class PixelTriple {
public:
    static constexpr std::uint32_t black = 7;

    /// The first step brings its middle to x.
    PixelTriple(JBIG2Bitmap::Row row, std::int64_t x) : row_(row), next_(x + 1), pixels_(row.pixels(x - 1) >> 6) {}

    // The constructor holds just the pixels x - 1 and x, so one step is needed before the first
    // use; it adds x + 1.
    void step() { pixels_ = (pixels_ << 1 | row_.pixel(next_++)) & black; }
    std::uint32_t all() const { return pixels_; }
    std::uint32_t lastTwo() const { return pixels_ & 3; }
    std::uint32_t middle() const { return pixels_ >> 1 & 1; }

private:
    JBIG2Bitmap::Row row_;
    std::int64_t next_;
    std::uint32_t pixels_;
};

}  // namespace

RefinementDecoder::RefinementDecoder(int templateNumber, Stream& data, JBIG2Budget& budget)
    : isSmall_(templateNumber == 1),
      adaptive_(readAdaptivePixels(data, isSmall_ ? 0 : 2)),
      budget_(budget),
      contexts_(1 << (isSmall_ ? smallRefinementBits : largeRefinementBits)) {
    budget.spendOnMemory(std::ssize(contexts_));
}

JBIG2Bitmap RefinementDecoder::decode(MqDecoder& decoder, const Refinement& refinement, bool hasTypicalPrediction) {
    JBIG2Bitmap bitmap(refinement.width, refinement.height, budget_);
    MqContext& typicalContext = contexts_[isSmall_ ? smallTypicalContext : largeTypicalContext];
    bool isTypical = false;
    for (std::int64_t y = 0; y < bitmap.height(); ++y) {
        budget_.spend(JBIG2Budget::perRow);
        // As a decision of 1 flips the state, a row without a change goes on like the one before
        // it.
        if (hasTypicalPrediction) isTypical ^= decoder.decodeDecision(typicalContext);
        decodeRow(decoder, refinement, bitmap, y, isTypical);
    }
    return bitmap;
}

void RefinementDecoder::decodeRow(MqDecoder& decoder, const Refinement& refinement, JBIG2Bitmap& bitmap, std::int64_t y,
                                  bool isTypical) {
    constexpr int costOfPixel = 3;
    // The offset is where the reference lies in the new bitmap. With an x of 2, column 5 here
    // meets column 3 of the reference, and the triples start at -2. Rows outside the reference
    // read as white.
    const auto referenceRow = [&](int distance) { return refinement.reference.row(y - refinement.y + distance); };
    PixelTriple above(bitmap.row(y - 1), 0);
    PixelTriple upper(referenceRow(-1), -refinement.x);
    PixelTriple level(referenceRow(0), -refinement.x);
    PixelTriple lower(referenceRow(1), -refinement.x);
    // This is a view, not a copy. If the adaptive pixel lies in the row being decoded, it sees
    // what setPixel has just written.
    const JBIG2Bitmap::Row adaptiveRow = bitmap.row(y + adaptive_[0].y);
    const JBIG2Bitmap::Row adaptiveReferenceRow = referenceRow(adaptive_[1].y);

    // Holds the left neighbour while contextAt runs, and gets the new value after that. It starts
    // at 0 because the left of the bitmap is white.
    std::uint32_t pixel = 0;
    const auto contextAt = [&](std::int64_t x) {
        if (isSmall_) return above.all() << 7 | pixel << 6 | upper.middle() << 5 | level.all() << 2 | lower.lastTwo();
        return above.lastTwo() << 11 | pixel << 10 | upper.lastTwo() << 8 | level.all() << 5 | lower.all() << 2 |
               adaptiveRow.pixel(x + adaptive_[0].x) << 1 |
               adaptiveReferenceRow.pixel(x - refinement.x + adaptive_[1].x);
    };
    // True where the nine reference pixels around this place have one colour.
    const auto isAmidItsColor = [&] {
        const std::uint32_t same = level.middle() ? PixelTriple::black : 0;
        return upper.all() == same && level.all() == same && lower.all() == same;
    };
    for (std::int64_t x = 0; x < bitmap.width(); ++x) {
        budget_.spend(costOfPixel);
        above.step();
        upper.step();
        level.step();
        lower.step();
        // In a typical row such a pixel is copied from the reference and takes no decision from
        // the decoder. Pixels near an edge in the reference are still decoded, so a typical row
        // can differ from it there.
        pixel = isTypical && isAmidItsColor() ? level.middle() : decoder.decodeDecision(contexts_[contextAt(x)]);
        if (pixel) bitmap.setPixel(x, y);
    }
}

}  // namespace folioport::pdfreader
