#pragma once

#include <array>
#include <vector>

#include "components/pdfreader/filters/fax/FaxBitReader.h"
#include "components/pdfreader/filters/jbig2/JBIG2Budget.h"

namespace folioport::pdfreader {

/// A range of values with one prefix; the bits that follow it tell which.
struct HuffmanLine {
    enum class Kind : std::uint8_t { upwards, downwards, outOfBand };

    std::int64_t rangeLow = 0;  // downwards, the highest value
    int prefixLength = 0;       // 0 for a line that isn't used
    int rangeLength = 0;
    Kind kind = Kind::upwards;
};

/// A Huffman table of ITU-T T.88, annex B.
class JBIG2CodeTable {
public:
    static constexpr int longestCode = 32;

    /// Codes are given out by length, and within a length in the order of the lines. Throws JBIG2Damage.
    explicit JBIG2CodeTable(std::vector<HuffmanLine> lines);

    /// B.1 to B.15.
    static const JBIG2CodeTable& standard(int number);
    /// From the data of a segment of its own.
    static JBIG2CodeTable read(Stream& data, JBIG2Budget& budget);

    /// Nothing for the value that is out of band, for a code that the table lacks, and at the end of the data.
    std::optional<std::int64_t> decodeValue(FaxBitReader& bits) const;
    std::size_t byteSize() const { return lines_.size() * sizeof(HuffmanLine); }

private:
    std::vector<HuffmanLine> lines_;  // in the order of their codes
    std::array<std::uint32_t, longestCode + 1> countOfLength_{};
};

}  // namespace folioport::pdfreader
