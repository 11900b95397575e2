/*
 * Feeds a 64-bit buffer with coded bytes, and stops at markers, which nextMarker hands out.
 */
#include "components/pdfreader/filters/pictures/jpeg/Input.h"

#include <cstring>

#include <endian.h>

namespace folioport::pdfreader::jpeg {
namespace {

constexpr int markerPrefix = 0xFF;

bool hasMarkerPrefix(std::uint64_t word) {
    constexpr std::uint64_t ones = 0x0101010101010101;
    return (~word - ones) & word & ones * 0x80;
}

}  // namespace

int Input::nextMarker() {
    while (marker_ == noMarker) nextCodedByte();
    bits_ = count_ = padding_ = 0;
    hasBadCode_ = false;
    // The end stays in place, so later calls answer it again.
    return marker_ == endOfImage ? marker_ : std::exchange(marker_, noMarker);
}

void Input::refill() {
    std::uint64_t word;
    if (const Bytes ready = marker_ == noMarker ? source_.window() : Bytes(); ready.size() >= sizeof word) {
        std::memcpy(&word, ready.data(), sizeof word);
        if (!hasMarkerPrefix(word)) {
            // What doesn't count yet of the last byte is added once more the next time.
            bits_ |= be64toh(word) >> count_;
            // With 20 bits left, 5 whole bytes are added and the count becomes 60, which is 20 |
            // 56.
            source_.consume((63 - count_) / 8);
            count_ |= 56;
            return;
        }
    }
    for (; count_ < 56; count_ += 8) {
        if (marker_ == noMarker) bits_ |= static_cast<std::uint64_t>(nextCodedByte()) << (56 - count_);
        // Tested after the read, which may just have met the marker. Using these zeros makes
        // isDamaged true.
        if (marker_ != noMarker) padding_ += 8;
    }
}

// Zero when it meets a marker.
int Input::nextCodedByte() {
    int byte = source_.readByte();
    if (byte != markerPrefix && byte != Stream::end) return byte;
    while (byte == markerPrefix) byte = source_.readByte();
    if (byte == 0) return markerPrefix;
    marker_ = byte == Stream::end ? endOfImage : byte;
    return 0;
}

}  // namespace folioport::pdfreader::jpeg
