/*
 * Builds the tables with which find looks up Huffman codes. Codes follow from the counts per
 * length alone: they go up by one within a length, and the next length starts at the doubled
 * successor.
 */
#include "components/pdfreader/filters/pictures/jpeg/HuffmanTable.h"

namespace folioport::pdfreader::jpeg {

std::optional<int> HuffmanTable::read(Stream& source) {
    *this = {};
    decltype(ranges_) ranges{};
    unsigned code = 0, total = 0;
    for (int length = 1; length <= longestCode; ++length) {
        const std::uint8_t count = source.readByte();
        ranges[length] = {code, total, count};
        // With two codes of length 2, 00 and 01, the first of length 3 is 100.
        code = (code + count) * 2;
        total += count;
    }
    if (total > symbols_.size()) return std::nullopt;
    ranges_ = ranges;
    source.read(std::span(symbols_).first(total));
    enterShortCodes();
    return longestCode + total;
}

void HuffmanTable::enterShortCodes() {
    for (std::uint8_t length = 1; length <= quickBits; ++length) {
        const Range& range = ranges_[length];
        // A code of 2 bits fills 256 of the 1,024 entries, one for each continuation.
        const unsigned share = quick_.size() >> length;
        // Counts can claim more codes than a length has; the second condition keeps those out of
        // the array.
        for (unsigned index = 0; index < range.count && range.firstCode + index < 1u << length; ++index) {
            const Match match{length, symbols_[range.firstSymbol + index]};
            std::fill_n(&quick_[(range.firstCode + index) * share], share, match);
        }
    }
}

}  // namespace folioport::pdfreader::jpeg
