/*
 * Decodes decisions by narrowing an interval, and builds integers, symbol numbers and bytes from
 * them. The code is held as the complement of the data, so the quick path of decodeDecision
 * shrinks the interval and leaves the code alone. The other outcomes go to exchange, which teaches
 * the context and doubles both until the interval is large enough. byteIn refills the code and
 * holds one byte in advance, as it must see what follows an FF.
 */
#include "components/pdfreader/filters/jbig2/coding/MqDecoder.h"

#include <utility>

namespace folioport::pdfreader {

// Each row appears twice, once for either more probable decision. A switch turns that decision
// over: after a less probable one, context 0 becomes 3, which is row 1 with decision 1.
constinit const std::array<MqDecoder::Estimate, 2 * MqDecoder::probabilityRows> MqDecoder::estimates = [] {
    struct Row {
        std::uint32_t probability;
        int afterMoreProbable;
        int afterLessProbable;
        int switches;
    };
    constexpr std::array<Row, probabilityRows> rows{{
        {0x5601, 1, 1, 1},   {0x3401, 2, 6, 0},   {0x1801, 3, 9, 0},   {0x0AC1, 4, 12, 0},  {0x0521, 5, 29, 0},
        {0x0221, 38, 33, 0}, {0x5601, 7, 6, 1},   {0x5401, 8, 14, 0},  {0x4801, 9, 14, 0},  {0x3801, 10, 14, 0},
        {0x3001, 11, 17, 0}, {0x2401, 12, 18, 0}, {0x1C01, 13, 20, 0}, {0x1601, 29, 21, 0}, {0x5601, 15, 14, 1},
        {0x5401, 16, 14, 0}, {0x5101, 17, 15, 0}, {0x4801, 18, 16, 0}, {0x3801, 19, 17, 0}, {0x3401, 20, 18, 0},
        {0x3001, 21, 19, 0}, {0x2801, 22, 19, 0}, {0x2401, 23, 20, 0}, {0x2201, 24, 21, 0}, {0x1C01, 25, 22, 0},
        {0x1801, 26, 23, 0}, {0x1601, 27, 24, 0}, {0x1401, 28, 25, 0}, {0x1201, 29, 26, 0}, {0x1101, 30, 27, 0},
        {0x0AC1, 31, 28, 0}, {0x09C1, 32, 29, 0}, {0x08A1, 33, 30, 0}, {0x0521, 34, 31, 0}, {0x0441, 35, 32, 0},
        {0x02A1, 36, 33, 0}, {0x0221, 37, 34, 0}, {0x0141, 38, 35, 0}, {0x0111, 39, 36, 0}, {0x0085, 40, 37, 0},
        {0x0049, 41, 38, 0}, {0x0025, 42, 39, 0}, {0x0015, 43, 40, 0}, {0x0009, 44, 41, 0}, {0x0005, 45, 42, 0},
        {0x0001, 45, 43, 0}, {0x5601, 46, 46, 0},
    }};
    std::array<Estimate, 2 * probabilityRows> byContext{};
    for (std::size_t state = 0; state < byContext.size(); ++state) {
        const Row& row = rows[state / 2];
        const int moreProbable = state % 2;
        byContext[state] = {row.probability << 16, makeMqContext(row.afterMoreProbable, moreProbable),
                            makeMqContext(row.afterLessProbable, moreProbable ^ row.switches)};
    }
    return byContext;
}();

MqDecoder::MqDecoder(Stream& source, std::optional<std::int64_t> limit)
    : source_(source), remaining_(limit), byte_(readByte()), nextByte_(readByte()), code_((byte_ ^ 0xFF) << 16) {
    byteIn();
    code_ <<= 7;
    bitsLeft_ -= 7;
}

void MqDecoder::restart(std::int64_t limit) {
    // At most two bytes can be missed, as byteIn stops reading at FF FF. They are the ones held in
    // byte_ and nextByte_, and are now replaced from the new piece.
    const std::int64_t missed = -std::exchange(remaining_, limit).value_or(0);
    if (missed >= 2) byte_ = readByte();
    if (missed >= 1) nextByte_ = readByte();
}

void MqDecoder::drainLimited() {
    // Without a limit the comparison is false and nothing is skipped. Zeroing the count lets the
    // destructor call this again.
    if (remaining_ > 0) source_.skip(*std::exchange(remaining_, 0));
}

std::optional<std::int64_t> MqDecoder::decodeInteger(MqContextTable& contexts) {
    struct Range {
        int bits;
        std::int64_t first;
    };
    static constexpr std::array<Range, 6> ranges{{{2, 0}, {4, 4}, {6, 20}, {8, 84}, {12, 340}, {32, 4436}}};
    constexpr std::size_t longHistory = integerContexts / 2;

    std::size_t history = 1;
    const auto decodeBit = [&] {
        const int bit = decodeDecision(contexts[history]);
        // Once the leading 1 has reached 256 it stays there, above the latest eight bits: 261 and
        // a bit 1 give 267.
        history = (history << 1 | bit) % integerContexts | (history & longHistory);
        return bit;
    };
    const bool isNegative = decodeBit();
    // After the sign, the bits 1, 0 and 0011 pick the second range and give 4 + 3 = 7. Five 1s
    // reach the last range, which has no closing 0 to read.
    const Range* range = ranges.data();
    while (range != &ranges.back() && decodeBit()) ++range;
    std::int64_t magnitude = 0;
    for (int i = 0; i < range->bits; ++i) magnitude = magnitude << 1 | decodeBit();
    magnitude += range->first;
    if (isNegative && magnitude == 0) return std::nullopt;
    return isNegative ? -magnitude : magnitude;
}

std::uint32_t MqDecoder::decodeSymbolId(int codeLength, MqContextTable& contexts) {
    std::uint32_t history = 1;
    for (int i = 0; i < codeLength; ++i) history = history << 1 | decodeDecision(contexts[history]);
    // The leading 1 keeps prefixes of different lengths apart in the table, and is taken off here:
    // the bits 101 make 13, and 13 - 8 = 5.
    return history - (1 << codeLength);
}

std::uint8_t MqDecoder::decodeByte(MqContext& context) {
    int byte = 0;
    for (int i = 0; i < 8; ++i) byte = byte << 1 | decodeDecision(context);
    return byte;
}

/// The interval has become too small, or the code lies in its other part. The smaller part is the less probable one.
int MqDecoder::exchange(MqContext& context) {
    const int state = static_cast<int>(context);
    const Estimate& estimate = estimates[state];
    const bool isInOtherPart = code_ >= interval_;
    // The lower part is usually the more probable one. But if 0x8000 - 0x5601 = 0x29FF is left in
    // the upper bits, it is the smaller part, and the meanings swap.
    const bool isMoreProbable = isInOtherPart == (interval_ < estimate.probability);
    if (isInOtherPart) code_ -= std::exchange(interval_, estimate.probability);
    context = isMoreProbable ? estimate.afterMoreProbable : estimate.afterLessProbable;
    do {
        if (bitsLeft_ == 0) byteIn();
        interval_ <<= 1;
        code_ <<= 1;
        --bitsLeft_;
    } while (interval_ < half);
    return (state & 1) ^ !isMoreProbable;
}

/// After FF a byte has only seven bits, or it is a marker, behind which nothing is read.
void MqDecoder::byteIn() {
    constexpr std::uint32_t lowestMarker = 0x90;
    const bool followsFF = byte_ == 0xFF;
    bitsLeft_ = 8;
    // Nothing is added to the code, just as if bytes FF followed, whose complement is zero.
    if (followsFF && nextByte_ >= lowestMarker) return;
    byte_ = std::exchange(nextByte_, readByte());
    code_ += followsFF ? 0xFE00 - (byte_ << 9) : 0xFF00 - (byte_ << 8);
    if (followsFF) bitsLeft_ = 7;
}

std::uint32_t MqDecoder::readByte() { return remaining_ && --*remaining_ < 0 ? 0xFF : source_.readByte() & 0xFF; }

}  // namespace folioport::pdfreader
