/*
 * Decodes a bitmap row by row, one decision for a pixel, in a context whose number is made of
 * pixels decoded before. decode chooses among eight versions of decodeRow: one for each template
 * with its adaptive pixels at the usual places and nothing to skip, and one for each in the other
 * cases. The quick versions cut the context out of whole bytes; the others then replace the
 * adaptive bits one by one. The contexts keep what they learned between calls, so bitmaps that
 * share a decoder must be decoded in the order of their coding.
 */
#include "components/pdfreader/filters/jbig2/bitmaps/GenericDecoder.h"

namespace folioport::pdfreader {

namespace {

/// With its adaptive pixels at their usual places, a context is a run of pixels from each of three rows. In its bits
/// these follow each other as one reads, the last pixel in the lowest.
struct GenericTemplate {
    struct Run {
        int length;
        int reach;  // how far to the right of the decoded pixel it ends
    };

    Run twoAbove;
    Run above;
    int ownLength;
    std::uint32_t typicalContext;
    int adaptiveCount;
    AdaptivePixels adaptive;

    constexpr int bits() const { return twoAbove.length + above.length + ownLength; }
    // Works for usual places, in the two rows above. In template 0 the pixel {3, -1} gets 4 - 3 +
    // 3 = 4, the lowest bit above the four own pixels, and {-2, -2} gets 4 + 2 + 7 + 2 = 15, the
    // highest of 16.
    constexpr int bitOf(AdaptivePixel pixel) const {
        return ownLength - pixel.x + (pixel.y == -1 ? above.reach : above.length + twoAbove.reach);
    }
};

constexpr std::array<GenericTemplate, 4> genericTemplates{{
    {{5, 2}, {7, 3}, 4, 0x9B25, 4, {{{3, -1}, {-3, -1}, {2, -2}, {-2, -2}}}},
    {{4, 2}, {6, 3}, 3, 0x0795, 1, {{{3, -1}}}},
    {{3, 1}, {5, 2}, 2, 0x00E5, 1, {{{2, -1}}}},
    {{0, 0}, {6, 2}, 4, 0x0195, 1, {{{2, -1}}}},
}};

/// The bytes of a row before, at and behind the one that is decoded.
class RowWord {
public:
    explicit RowWord(JBIG2Bitmap::Row row) : row_(row), word_(row.byte(0)) {}

    // Must be called for 0, 1, 2 and so on without a gap, because the two older bytes come from
    // the call before. The constructor has put byte 0 in place for the first call.
    void moveTo(std::int64_t index) { word_ = (word_ << 8 | row_.byte(index + 1)) & threeBytes; }
    bool isWhite() const { return word_ == 0; }
    std::uint32_t run(GenericTemplate::Run run, int bit) const {
        // The decoded pixel's column is at bit 15 - bit of the word. For bit 0, length 7 and reach
        // 3 the shift is 12, which leaves the pixels from three to the left to three to the right.
        return word_ >> (15 - bit - run.reach) & ((1 << run.length) - 1);
    }

private:
    static constexpr std::uint32_t threeBytes = 0xFFFFFF;

    JBIG2Bitmap::Row row_;
    std::uint32_t word_;
};

}  // namespace

GenericDecoder::GenericDecoder(int templateNumber, const AdaptivePixels& adaptive, JBIG2Budget& budget)
    : template_(templateNumber),
      adaptive_(adaptive),
      budget_(budget),
      contexts_(1 << genericTemplates[template_].bits()) {
    budget.spendOnMemory(std::ssize(contexts_));
}

GenericDecoder GenericDecoder::read(int templateNumber, Stream& data, JBIG2Budget& budget) {
    return {templateNumber, readAdaptivePixels(data, genericTemplates[templateNumber].adaptiveCount), budget};
}

AdaptivePixels GenericDecoder::usualAdaptivePixels(int templateNumber) {
    return genericTemplates[templateNumber].adaptive;
}

template <int templateNumber, bool isUsual>
void GenericDecoder::decodeRow(MqDecoder& decoder, JBIG2Bitmap& bitmap, std::int64_t y, JBIG2Bitmap::Row skip) {
    constexpr GenericTemplate shape = genericTemplates[templateNumber];
    constexpr std::uint32_t ownMask = (1 << shape.ownLength) - 1;
    constexpr int costOfByte = isUsual ? 8 : 24, costOfBlankByte = 1;
    std::array<JBIG2Bitmap::Row, shape.adaptiveCount> adaptiveRows;
    for (int i = 0; i < shape.adaptiveCount; ++i) adaptiveRows[i] = bitmap.row(y + adaptive_[i].y);
    // Template 3 takes nothing from two rows above. It gets the row above twice, so that black
    // pixels it doesn't use can't spoil the test for blank paper.
    RowWord twoAbove(bitmap.row(shape.twoAbove.length > 0 ? y - 2 : y - 1));
    RowWord above(bitmap.row(y - 1));
    MqContext* const contexts = contexts_.data();
    std::uint32_t own = 0;

    const std::span<std::uint8_t> row = bitmap.rowBytes(y);
    for (std::int64_t index = 0; index < std::ssize(row); ++index) {
        twoAbove.moveTo(index);
        above.moveTo(index);
        // The last byte may be partly used: with a width of 20, byte 2 has 4 pixels.
        const int pixels = std::min<std::int64_t>(8, bitmap.width() - 8 * index);
        // Most of a page is blank paper, where one context serves the whole byte.
        if (isUsual && twoAbove.isWhite() && above.isWhite() && (own & ownMask) == 0 &&
            decoder.skipZeros(contexts[0], pixels)) {
            // Nothing has to be written: the bitmap starts white, and the own pixels that count
            // are zero already.
            budget_.spend(costOfBlankByte);
            continue;
        }
        budget_.spend(costOfByte);
        for (int bit = 0; bit < pixels; ++bit) {
            std::uint32_t context =
                twoAbove.run(shape.twoAbove, bit) << shape.above.length | above.run(shape.above, bit);
            context = context << shape.ownLength | (own & ownMask);
            if constexpr (isUsual) {
                own = own << 1 | decoder.decodeDecision(contexts[context]);
            } else {
                const std::int64_t x = 8 * index + bit;
                for (int i = 0; i < shape.adaptiveCount; ++i) {
                    // The bit belongs to the usual place, while its value comes from the place the
                    // file chose. The bit is cleared first because the run has filled it.
                    const int place = shape.bitOf(shape.adaptive[i]);
                    context = (context & ~(1 << place)) | adaptiveRows[i].pixel(x + adaptive_[i].x) << place;
                }
                // A skipped pixel takes no decision from the decoder, so the data must have been
                // coded with the same pixels left out.
                own = own << 1 | (skip.pixel(x) ? 0 : decoder.decodeDecision(contexts[context]));
                row[index] = own << (7 - bit);  // an adaptive pixel may lie in this very byte
            }
        }
        // Moves the pixels up to the high bits and leaves zeros as padding. With 4 pixels the
        // shift is 4; older pixels in the word fall off at the top.
        row[index] = own << (8 - pixels);
    }
}

JBIG2Bitmap GenericDecoder::decode(MqDecoder& decoder, std::int64_t width, std::int64_t height,
                                   bool hasTypicalPrediction, const JBIG2Bitmap* skip) {
    using Self = GenericDecoder;
    static constexpr std::array usualRows{&Self::decodeRow<0, true>, &Self::decodeRow<1, true>,
                                          &Self::decodeRow<2, true>, &Self::decodeRow<3, true>};
    static constexpr std::array otherRows{&Self::decodeRow<0, false>, &Self::decodeRow<1, false>,
                                          &Self::decodeRow<2, false>, &Self::decodeRow<3, false>};
    const GenericTemplate& shape = genericTemplates[template_];
    // The quick versions don't look at skip at all, so its presence alone rules them out.
    const auto decodeOneRow = (adaptive_ == shape.adaptive && !skip ? usualRows : otherRows)[template_];

    JBIG2Bitmap bitmap(width, height, budget_);
    bool isTypical = false;
    for (std::int64_t y = 0; y < height; ++y) {
        budget_.spend(JBIG2Budget::perRow);
        // The decision says whether the state changes, not what it is. Decisions 1, 0, 1 make two
        // rows that repeat and then one that is decoded.
        if (hasTypicalPrediction) isTypical ^= decoder.decodeDecision(contexts_[shape.typicalContext]);
        // A typical first row repeats the white above the bitmap, and it is white already, so
        // nothing is copied.
        if (!isTypical)
            (this->*decodeOneRow)(decoder, bitmap, y, skip ? skip->row(y) : JBIG2Bitmap::Row());
        else if (y > 0)
            std::ranges::copy(bitmap.rowBytes(y - 1), bitmap.rowBytes(y).begin());
    }
    return bitmap;
}

}  // namespace folioport::pdfreader
