#pragma once

#include "components/pdfreader/filters/jbig2/JBIG2Damage.h"
#include "components/pdfreader/streams/Stream.h"

// The numbers in the head of a JBIG2 segment, highest byte first. At the end of the data they throw JBIG2Damage.

namespace folioport::pdfreader {

inline std::uint8_t readUInt8(Stream& data) {
    const int byte = data.readByte();
    requireSoundJBIG2(byte != Stream::end);
    return byte;
}

inline std::uint32_t readUnsigned(Stream& data, int bytes) {
    std::uint32_t number = 0;
    while (bytes-- > 0) number = number << 8 | readUInt8(data);
    return number;
}

inline std::int8_t readInt8(Stream& data) { return readUInt8(data); }
inline std::uint16_t readUInt16(Stream& data) { return readUnsigned(data, 2); }
inline std::uint32_t readUInt32(Stream& data) { return readUnsigned(data, 4); }
inline std::int32_t readInt32(Stream& data) { return readUInt32(data); }

/// Hands out the fields of a word of flags, from its lowest bit on.
class JBIG2Flags {
public:
    explicit JBIG2Flags(std::uint32_t word) : word_(word) {}

    int take(int bits) {
        const int field = word_ & ((1 << bits) - 1);
        word_ >>= bits;
        return field;
    }
    bool takeBit() { return take(1) != 0; }

private:
    std::uint32_t word_;
};

}  // namespace folioport::pdfreader
