#pragma once

#include <algorithm>
#include <array>
#include <bit>

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// Reads a stream bit by bit, the highest of a byte first; behind the end lie zeros. It leaves a window of the source
/// only for bits that are needed, so what it has taken in advance can be given back.
class FaxBitReader {
public:
    explicit FaxBitReader(Stream& source) : source_(&source) {}

    bool atEnd() { return !holds(1); }

    /// 0 to 32 bits.
    std::uint32_t read(int count) {
        const std::uint32_t bits = peek(count);
        skip(count);
        return bits;
    }
    std::uint32_t peek(int count) {
        holds(count);
        return count == 0 ? 0 : top(count);
    }
    /// Bits that were looked at.
    void skip(int count) {
        bits_ <<= count;
        held_ = std::max(held_ - count, 0);
    }

    /// The entry for the code that comes next, in a table that has one for each pattern of its width.
    template <class Code, std::size_t size>
    Code peekCode(const std::array<Code, size>& table) {
        while (true) {
            const Code code = table[top(std::countr_zero(size))];
            if (code.length <= held_ || !fetch()) return code;
        }
    }
    /// Whether at least so many zeros come next.
    bool seesZeros(int count) {
        while (bits_ == 0 && held_ < count && fetch()) continue;
        return top(count) == 0;
    }
    /// Up to the next one, or the end.
    void skipZeros() {
        while (bits_ == 0) {
            held_ = 0;
            if (!fetch()) return;
        }
        skip(std::countl_zero(bits_));
    }
    void alignToByte() { skip(held_ % 8); }

    /// Puts the source behind the last byte of which a bit was used.
    void giveBack() {
        const std::size_t bytes = std::min<std::size_t>(held_ / 8, takenFromWindow_);
        if (bytes == 0) return;
        source_->giveBack(bytes);
        takenFromWindow_ -= bytes;
        isWindowUsedUp_ = false;
        held_ -= 8 * bytes;
        bits_ &= ~(~std::uint64_t{0} >> held_);
    }

private:
    static constexpr int capacity = 64;

    std::uint32_t top(int count) const { return bits_ >> (capacity - count); }
    bool holds(int count) {
        while (held_ < count && fetch()) continue;
        return held_ >= count;
    }
    bool fetch() {
        const Bytes window = source_->window();
        if (window.empty()) return false;
        const Bytes taken = window.first(std::min<std::size_t>(window.size(), (capacity - held_) / 8));
        for (const std::uint64_t byte : taken) bits_ |= byte << (capacity - (held_ += 8));
        source_->consume(taken.size());
        takenFromWindow_ = (isWindowUsedUp_ ? 0 : takenFromWindow_) + taken.size();
        isWindowUsedUp_ = taken.size() == window.size();
        return true;
    }

    Stream* source_;
    std::uint64_t bits_ = 0;  // from the top; the rest is zero
    int held_ = 0;
    std::size_t takenFromWindow_ = 0;
    bool isWindowUsedUp_ = false;
};

}  // namespace folioport::pdfreader
