#pragma once

#include <utility>

#include "components/pdfreader/filters/pictures/jpeg/HuffmanTable.h"

namespace folioport::pdfreader::jpeg {

enum Marker {
    baselineFrame = 0xC0,
    extendedFrame = 0xC1,
    progressiveFrame = 0xC2,
    huffmanTables = 0xC4,
    firstRestart = 0xD0,
    startOfImage = 0xD8,
    endOfImage = 0xD9,
    startOfScan = 0xDA,
    quantizationTables = 0xDB,
    restartIntervalMarker = 0xDD,
    jfifMarker = 0xE0,
    adobeMarker = 0xEE
};

/// Reads markers, and the coded bits between them. It never looks beyond a marker.
class Input {
public:
    explicit Input(Stream& source) : source_(source) {}

    Stream& bytes() { return source_; }
    /// Drops all before it. The end of the data counts as the end of the image, and nothing follows that.
    int nextMarker();

    /// Whether a code was unknown or bits were missing, since the last marker.
    bool isDamaged() const { return count_ < padding_ || hasBadCode_; }
    /// Makes ready 16 more bits behind the code. An unknown code gives 0.
    int decodeHuffman(const HuffmanTable& table) {
        if (count_ < 32) refill();
        const HuffmanTable::Match match = table.find(bits_ >> (64 - HuffmanTable::longestCode));
        if (match.length == 0) hasBadCode_ = true;
        drop(match.length);
        return match.symbol;
    }
    /// Up to 16 bits that follow a code.
    int takeBits(int count) {
        const int taken = bits_ >> 1 >> (63 - count);
        drop(count);
        return taken;
    }
    /// The same as a number, which is negative when its first bit is 0.
    int receiveExtend(int count) {
        const int negative = ~static_cast<std::int64_t>(bits_) >> 63;
        return takeBits(count) + (negative & (1 - (1 << count)));
    }
    bool nextBit() {
        if (count_ == 0) refill();
        return takeBits(1);
    }

private:
    static constexpr int noMarker = 0;

    void drop(int count) {
        bits_ <<= count;
        count_ -= count;
    }
    void refill();
    int nextCodedByte();

    Stream& source_;
    std::uint64_t bits_ = 0;  // the highest comes next
    int count_ = 0;
    int padding_ = 0;  // zeros that were added behind the marker
    int marker_ = noMarker;
    bool hasBadCode_ = false;
};

}  // namespace folioport::pdfreader::jpeg
