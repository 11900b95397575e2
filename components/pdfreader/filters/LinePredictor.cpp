/*
 * Restores rows of samples that were stored as differences from their neighbours. appendPiece
 * makes one row per call: it undoes the PNG filter that the row's leading byte names or, for the
 * TIFF predictor, adds up the differences along the row. row_ and above_ trade places before each
 * row, so that the finished one serves as the row above.
 */
#include "components/pdfreader/filters/LinePredictor.h"

#include <cstdlib>

namespace folioport::pdfreader {
namespace {

enum PngFilter { pngNone, pngSub, pngUp, pngAverage, pngPaeth };

// Picks the neighbour nearest to left + up - upLeft, with ties going to left, then up. For 10, 20
// and 12 the estimate is 18, the distances are 8, 2 and 6, and up wins.
int paethChoice(int left, int up, int upLeft) {
    const int leftDistance = std::abs(up - upLeft);
    const int upDistance = std::abs(left - upLeft);
    const int upLeftDistance = std::abs(left + up - 2 * upLeft);
    const int nearerAbove = upDistance <= upLeftDistance ? up : upLeft;
    return leftDistance <= std::min(upDistance, upLeftDistance) ? left : nearerAbove;
}

void undoPngFilter(int filter, std::span<std::uint8_t> row, Bytes above, std::size_t pixelSize) {
    const auto addToEach = [=](auto predicted) {
        for (std::size_t i = pixelSize; i < row.size(); ++i) {
            // Sums wrap at 256, and the left neighbour is already restored because the row is
            // worked from left to right.
            row[i] += predicted(row[i - pixelSize], above[i], above[i - pixelSize]);
        }
    };
    switch (filter) {
        case pngSub: return addToEach([](int left, int, int) { return left; });
        case pngUp: return addToEach([](int, int up, int) { return up; });
        case pngAverage: return addToEach([](int left, int up, int) { return (left + up) / 2; });
        case pngPaeth: return addToEach([](int left, int up, int upLeft) { return paethChoice(left, up, upLeft); });
    }
}

// For samples of any depth, which may lie across bytes.
void undoTiffDifferences(std::uint8_t* row, const Prediction& prediction) {
    const unsigned mask = (1u << prediction.bits) - 1;
    std::vector<unsigned> left(prediction.colors);
    std::uint8_t* output = row;
    unsigned read = 0, written = 0;
    int readCount = 0, writtenCount = 0;
    // With 4 bits and one colour, 0x12 0x34 holds 1, 2, 3, 4, whose running sums 1, 3, 6, 10 are
    // written back as 0x13 0x6A.
    for (int column = 0; column < prediction.columns; ++column) {
        for (unsigned& sample : left) {
            for (; readCount < prediction.bits; readCount += 8) read = read << 8 | *row++;
            readCount -= prediction.bits;
            sample = (sample + (read >> readCount)) & mask;
            written = written << prediction.bits | sample;
            for (writtenCount += prediction.bits; writtenCount >= 8;) *output++ = written >> (writtenCount -= 8);
        }
    }
    // Bits behind the last sample are put back as they were.
    if (readCount > 0) *output = written << readCount | (read & ((1u << readCount) - 1));
}

}  // namespace

bool LinePredictor::appendPiece(std::string& block) {
    const std::size_t margin = prediction_.pixelSize();
    // An empty row_ marks the start or a reset; the first row then sees only zeros above it.
    if (row_.empty()) above_ = row_ = std::vector<std::uint8_t>(margin + prediction_.rowSize());
    row_.swap(above_);

    const int filter = prediction_.predictor >= Prediction::firstPng ? source().readByte() : pngNone;
    const std::span<std::uint8_t> samples = std::span(row_).subspan(margin);
    const std::size_t filled = margin + source().read(samples);
    if (filled == margin) return false;
    undoPngFilter(filter, std::span(row_).first(filled), above_, margin);
    std::copy(above_.begin() + filled, above_.end(), row_.begin() + filled);

    if (prediction_.predictor == Prediction::tiff) {
        if (prediction_.bits == 8) {
            undoPngFilter(pngSub, row_, above_, margin);
        } else {
            undoTiffDifferences(samples.data(), prediction_);
        }
    }
    block += textOf(samples);
    return true;
}

}  // namespace folioport::pdfreader
