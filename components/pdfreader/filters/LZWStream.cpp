/*
 * Rebuilds the dictionary while reading the codes that refer to it. An entry links to its prefix's
 * code and adds one byte, the first of the sequence that came next. The width of a code follows
 * from nextCode_, so an entry must be in place before the next takeCode.
 */
#include "components/pdfreader/filters/LZWStream.h"

#include <bit>

namespace folioport::pdfreader {

bool LZWStream::appendPiece(std::string& block) {
    const int code = takeCode();
    if (code == endCode) return false;
    if (code == clearCode || nextCode_ == codeLimit) resetDictionary();
    // A clear code yields no bytes, so a long run of them would keep nextBlock looping past a
    // request to stop.
    if (code == clearCode) return !stopRequested();
    if (code > nextCode_ || (code == nextCode_ && previousCode_ == noCode)) return fail();

    const std::size_t start = block.size();
    // The code names the entry about to be added: the previous sequence followed by its own first
    // byte.
    if (code == nextCode_) {
        expand(previousCode_, block);
        block += block[start];
    } else {
        expand(code, block);
    }
    if (previousCode_ != noCode) {
        entries_[nextCode_++] = {static_cast<std::uint16_t>(lengthOf(previousCode_) + 1),
                                 static_cast<std::uint16_t>(previousCode_), block[start]};
    }
    previousCode_ = code;
    return true;
}

void LZWStream::reset() {
    bitCount_ = 0;
    resetDictionary();
}

void LZWStream::resetDictionary() {
    nextCode_ = firstFreeCode;
    previousCode_ = noCode;
}

int LZWStream::takeCode() {
    constexpr int widestCode = 12;
    // When nextCode_ is 511, early change makes it 512 and so 10 bits; without it the code has 9.
    const int width = std::min<int>(std::bit_width<unsigned>(nextCode_ + earlyChange_), widestCode);
    for (; bitCount_ < width; bitCount_ += 8) {
        const int byte = source().readByte();
        if (byte == end) return endCode;
        bits_ = bits_ << 8 | byte;
    }
    bitCount_ -= width;
    return bits_ >> bitCount_ & ((1 << width) - 1);
}

void LZWStream::expand(int code, std::string& block) const {
    block.resize(block.size() + lengthOf(code));
    char* place = &block.back();
    for (; code >= firstFreeCode; code = entries_[code].prefix) *place-- = entries_[code].last;
    *place = static_cast<char>(code);
}

}  // namespace folioport::pdfreader
