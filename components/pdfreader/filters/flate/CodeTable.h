#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <span>

namespace folioport::pdfreader::flate {

constexpr int longestCode = 15;

/// What a Huffman code stands for, and how long it is.
struct alignas(4) Code {
    /// Lower kinds are bases, and tell the number of extra bits to add to the value.
    enum Kind : std::uint8_t { literal = 16, endOfBlock, link, invalid };

    std::uint8_t length;
    std::uint8_t kind;
    std::uint16_t value;

    bool isBase() const { return kind < literal; }
};

constexpr Code invalidCode{longestCode, Code::invalid, 0};

/// Finds a code by the next bits of the input: most by `firstBits` of them, longer ones through a link to a second
/// table. The set of codes may be incomplete or too full.
template <int firstBits, int mostSymbols>
class CodeTable {
public:
    /// Takes a code length and a meaning for each symbol.
    void build(std::span<const std::uint8_t> lengths, std::span<const Code> meanings) {
        std::array<std::uint16_t, longestCode + 2> ends{};
        for (const int length : lengths) ++ends[length + 1];
        for (int length = 1; length <= longestCode; ++length) ends[length] += ends[length - 1];
        std::array<std::uint16_t, mostSymbols> sorted;
        for (std::size_t symbol = 0; symbol < lengths.size(); ++symbol) sorted[ends[lengths[symbol]]++] = symbol;

        codes_[0] = invalidCode;
        used_ = firstSize;
        unsigned number = 0;
        for (int length = 1; length <= longestCode; ++length, number *= 2) {
            // The table grows with the codes, so that each is entered only once.
            if (length <= firstBits) std::copy_n(codes_, 1 << (length - 1), codes_ + (1 << (length - 1)));
            for (int index = ends[length - 1]; index < ends[length] && number < 1u << length; ++index) {
                Code code = meanings[sorted[index]];
                code.length = length;
                enter(code, reversed(number++, length));
            }
        }
    }

    Code find(std::uint64_t bits) const {
        const Code code = codes_[bits % firstSize];
        if (code.kind != Code::link) [[likely]]
            return code;
        return codes_[code.value + (bits >> firstBits) % secondSize];
    }

private:
    static constexpr unsigned firstSize = 1 << firstBits;
    static constexpr unsigned secondSize = 1 << (longestCode - firstBits);

    static unsigned reversed(unsigned bits, int count) {
        bits = (bits & 0x5555) << 1 | (bits >> 1 & 0x5555);
        bits = (bits & 0x3333) << 2 | (bits >> 2 & 0x3333);
        bits = (bits & 0x0F0F) << 4 | (bits >> 4 & 0x0F0F);
        return ((bits & 0xFF) << 8 | bits >> 8) >> (16 - count);
    }

    void enter(Code code, unsigned bits) {
        Code& first = codes_[bits % firstSize];
        if (code.length <= firstBits) {
            first = code;
            return;
        }
        if (first.kind != Code::link) {
            first = {.kind = Code::link, .value = used_};
            std::fill_n(codes_ + used_, secondSize, invalidCode);
            used_ += secondSize;
        }
        for (unsigned rest = bits >> firstBits; rest < secondSize; rest += 1 << (code.length - firstBits)) {
            codes_[first.value + rest] = code;
        }
    }

    // Codes follow each other without gaps, so every second table but the last holds two or more.
    Code codes_[firstSize + (mostSymbols + 1) / 2 * secondSize];
    std::uint16_t used_;
};

}  // namespace folioport::pdfreader::flate
