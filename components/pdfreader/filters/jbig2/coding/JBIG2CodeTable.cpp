/*
 * Turns a list of code lengths into canonical Huffman codes, and decodes values with them bit by
 * bit. No code is stored: once the lines are sorted by length, the number of lines of each length
 * is enough to find a line from its code. A table that is read from a segment ends in the same
 * constructor.
 */
#include "components/pdfreader/filters/jbig2/coding/JBIG2CodeTable.h"

#include "components/pdfreader/filters/jbig2/coding/segmentFields.h"

namespace folioport::pdfreader {

JBIG2CodeTable::JBIG2CodeTable(std::vector<HuffmanLine> lines) : lines_(std::move(lines)) {
    std::erase_if(lines_, [](const HuffmanLine& line) { return line.prefixLength == 0; });
    std::ranges::stable_sort(lines_, {}, &HuffmanLine::prefixLength);
    for (const HuffmanLine& line : lines_) {
        requireSoundJBIG2(line.prefixLength <= longestCode);
        ++countOfLength_[line.prefixLength];
    }
}

JBIG2CodeTable JBIG2CodeTable::read(Stream& data, JBIG2Budget& budget) {
    constexpr std::size_t mostLines = 1 << 20;
    JBIG2Flags flags(readUInt8(data));
    const bool hasOutOfBand = flags.takeBit();
    const int prefixWidth = flags.take(3) + 1;
    const int rangeWidth = flags.take(3) + 1;
    const std::int64_t lowest = readInt32(data);
    const std::int64_t highest = readInt32(data);

    FaxBitReader bits(data);
    const auto readLength = [&](int width) {
        requireSoundJBIG2(!bits.atEnd());
        const int length = bits.read(width);
        // A field of 8 bits can hold up to 255, and the loop below shifts by the range length.
        requireSoundJBIG2(length <= longestCode);
        return length;
    };
    std::vector<HuffmanLine> lines;
    for (std::int64_t low = lowest; low < highest; low += std::int64_t{1} << lines.back().rangeLength) {
        budget.spend(JBIG2Budget::perTurn);
        requireSoundJBIG2(lines.size() < mostLines);
        // Braces evaluate from left to right, so the prefix length is read before the range
        // length.
        lines.push_back({low, readLength(prefixWidth), readLength(rangeWidth)});
    }
    lines.push_back({lowest - 1, readLength(prefixWidth), longestCode, HuffmanLine::Kind::downwards});
    lines.push_back({highest, readLength(prefixWidth), longestCode});
    if (hasOutOfBand) lines.push_back({0, readLength(prefixWidth), 0, HuffmanLine::Kind::outOfBand});
    return JBIG2CodeTable(std::move(lines));
}

std::optional<std::int64_t> JBIG2CodeTable::decodeValue(FaxBitReader& bits) const {
    std::size_t shorterLines = 0;
    std::uint64_t index = 0;  // among the codes of this length
    for (int length = 1; shorterLines < lines_.size() && !bits.atEnd(); ++length) {
        index = index << 1 | bits.read(1);
        if (index < countOfLength_[length]) {
            const HuffmanLine& line = lines_[shorterLines + index];
            if (line.kind == HuffmanLine::Kind::outOfBand) break;
            const std::int64_t distance = bits.read(line.rangeLength);
            return line.kind == HuffmanLine::Kind::upwards ? line.rangeLow + distance : line.rangeLow - distance;
        }
        index -= countOfLength_[length];
        shorterLines += countOfLength_[length];
    }
    return std::nullopt;
}

}  // namespace folioport::pdfreader
