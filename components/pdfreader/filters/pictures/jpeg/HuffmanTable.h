#pragma once

#include <array>

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader::jpeg {

/// Finds a symbol by the next 16 bits: those with short codes in one step.
class HuffmanTable {
public:
    static constexpr int longestCode = 16;

    /// The length is 0 where there is no code.
    struct Match {
        std::uint8_t length = 0;
        std::uint8_t symbol = 0;
    };

    /// Answers how many bytes it read; nothing for more than 256 symbols.
    std::optional<int> read(Stream& source);

    Match find(unsigned bits) const {
        const Match match = quick_[bits >> (longestCode - quickBits)];
        return match.length > 0 ? match : findLong(bits);
    }

private:
    static constexpr int quickBits = 10;

    /// The codes of one length.
    struct Range {
        unsigned firstCode = 0;
        unsigned firstSymbol = 0;
        unsigned count = 0;
    };

    Match findLong(unsigned bits) const {
        for (std::uint8_t length = quickBits + 1; length <= longestCode; ++length) {
            const Range& range = ranges_[length];
            const unsigned index = (bits >> (longestCode - length)) - range.firstCode;
            if (index < range.count) return {length, symbols_[range.firstSymbol + index]};
        }
        return {};
    }
    void enterShortCodes();

    std::array<Match, 1 << quickBits> quick_{};
    std::array<Range, longestCode + 1> ranges_{};
    std::array<std::uint8_t, 256> symbols_{};
};

}  // namespace folioport::pdfreader::jpeg
