#include "components/pdfreader/filters/flate/BlockCodes.h"

namespace folioport::pdfreader::flate {
namespace {

constexpr int firstLengthSymbol = 257;
constexpr std::uint8_t lengthCodeOrder[] = {16, 17, 18, 0, 8, 7, 9, 6, 10, 5, 11, 4, 12, 3, 13, 2, 14, 1, 15};
constexpr int lengthCodeCount = std::size(lengthCodeOrder);

// Each base follows the range of the one before. After two groups without extra bits, each group has one more.
constexpr void fillWithBases(std::span<Code> meanings, unsigned base, int groupSize) {
    for (int index = 0; Code & meaning : meanings) {
        meaning.kind = std::max(index++ / groupSize - 1, 0);
        meaning.value = base;
        base += 1 << meaning.kind;
    }
}

constexpr auto literalMeanings = [] {
    constexpr int firstLongestSymbol = 285;
    std::array<Code, BlockCodes::mostLiterals> meanings{};
    for (std::uint16_t byte = 0; byte < 256; ++byte) meanings[byte] = {.kind = Code::literal, .value = byte};
    meanings[firstLengthSymbol - 1].kind = Code::endOfBlock;
    fillWithBases(std::span(meanings).subspan(firstLengthSymbol), 3, 4);
    std::fill(meanings.begin() + firstLongestSymbol, meanings.end(), Code{.value = 258});
    return meanings;
}();

constexpr auto distanceMeanings = [] {
    std::array<Code, BlockCodes::mostDistances> meanings{};
    fillWithBases(meanings, 1, 2);
    return meanings;
}();

bool readCodeLengths(ExactBits& bits, const auto& table, std::span<std::uint8_t> lengths) {
    enum { repeatLast = 16, fewZeros, manyZeros };
    std::uint8_t length = 0;
    while (!lengths.empty()) {
        const Code code = bits.decode(table);
        if (code.kind == Code::invalid) return false;
        std::size_t count = 1;
        switch (code.value) {
            case repeatLast: count = 3 + bits.take(2); break;
            case fewZeros: count = 3 + bits.take(3); break;
            case manyZeros: count = 11 + bits.take(7); break;
        }
        if (count > lengths.size()) return false;
        if (code.value != repeatLast) length = code.value < repeatLast ? code.value : 0;
        std::fill_n(lengths.begin(), count, length);
        lengths = lengths.subspan(count);
    }
    return !bits.isExhausted();
}

}  // namespace

const BlockCodes& BlockCodes::fixed() {
    static const BlockCodes codes = [] {
        BlockCodes made{};
        std::array<std::uint8_t, mostLiterals> lengths;
        lengths.fill(8);
        std::fill(&lengths[144], &lengths[256], 9);
        std::fill(&lengths[256], &lengths[280], 7);
        made.literals.build(lengths, literalMeanings);
        lengths.fill(5);
        made.distances.build(std::span(lengths).first(mostDistances), distanceMeanings);
        return made;
    }();
    return codes;
}

bool BlockCodes::readDynamicTables(ExactBits& bits) {
    const unsigned literalCount = bits.take(5) + firstLengthSymbol;
    const unsigned distanceCount = bits.take(5) + 1;
    if (distanceCount > mostDistances) return false;

    std::array<std::uint8_t, lengthCodeCount> lengthCodeLengths{};
    for (const int symbol : std::span(lengthCodeOrder).first(bits.take(4) + 4))
        lengthCodeLengths[symbol] = bits.take(3);
    CodeTable<7, lengthCodeCount> lengthCodes;
    lengthCodes.build(lengthCodeLengths, literalMeanings);

    std::array<std::uint8_t, mostLiterals + mostDistances> storage;
    const std::span lengths = std::span(storage).first(literalCount + distanceCount);
    if (!readCodeLengths(bits, lengthCodes, lengths)) return false;
    literals.build(lengths.first(literalCount), literalMeanings);
    distances.build(lengths.last(distanceCount), distanceMeanings);
    return true;
}

}  // namespace folioport::pdfreader::flate
