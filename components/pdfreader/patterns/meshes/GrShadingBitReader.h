#pragma once

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// Reads numbers of up to 32 bits from a stream, the highest bit first.
class GrShadingBitReader {
public:
    static constexpr int mostBits = 32;

    explicit GrShadingBitReader(Stream& stream) : stream_(stream) {}

    /// Behind the end of the data there are zeros.
    std::uint32_t readBits(int count) {
        for (; bitsLeft_ < count; bitsLeft_ += 8) {
            const int byte = stream_.readByte();
            ended_ |= byte == Stream::end;
            buffer_ = buffer_ << 8 | std::max(byte, 0);
        }
        bitsLeft_ -= count;
        return buffer_ >> bitsLeft_ & ((std::uint64_t{1} << count) - 1);
    }
    /// Goes on at the next byte.
    void clearBits() { bitsLeft_ = 0; }
    /// Whether more was asked for than the data have.
    bool hasEnded() const { return ended_; }

private:
    Stream& stream_;
    std::uint64_t buffer_ = 0;
    int bitsLeft_ = 0;
    bool ended_ = false;
};

}  // namespace folioport::pdfreader
