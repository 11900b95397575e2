/*
 * Makes the pairs of Huffman tables that decode the symbols of a deflate block. Arrays made at
 * compile time say what a symbol means: a byte, the end of the block, or a base with extra bits.
 * The fixed tables combine them with code lengths known in advance. A dynamic block sends its
 * lengths, packed by a small code of their own, which LengthReader unpacks before the two tables
 * are built.
 */
#include "components/pdfreader/filters/flate/BlockCodes.h"

namespace folioport::pdfreader::flate {
namespace {

constexpr int firstLengthSymbol = 257;
constexpr std::uint8_t lengthCodeOrder[] = {16, 17, 18, 0, 8, 7, 9, 6, 10, 5, 11, 4, 12, 3, 13, 2, 14, 1, 15};
constexpr int lengthCodeCount = std::size(lengthCodeOrder);

// Each base follows the range of the one before. After two groups without extra bits, each group has one more.
constexpr void fillWithBases(std::span<Code> meanings, unsigned base, int groupSize) {
    for (int index = 0; Code & meaning : meanings) {
        // With base 3 and groups of 4, entries 0 to 7 get kind 0 and the values 3 to 10; entry 8
        // gets 8 / 4 - 1 = 1 extra bit and the value 11, entry 9 then 13.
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
    // By the rule above, symbol 285 would get base 259 and 6 extra bits; it means exactly 258,
    // with none.
    std::fill(meanings.begin() + firstLongestSymbol, meanings.end(), Code{.value = 258});
    return meanings;
}();

constexpr auto distanceMeanings = [] {
    std::array<Code, BlockCodes::mostDistances> meanings{};
    fillWithBases(meanings, 1, 2);
    return meanings;
}();

/// Fills in the code lengths of a block, some for each symbol of the header.
class LengthReader {
public:
    explicit LengthReader(std::span<std::uint8_t> lengths) : rest_(lengths) {}

    bool readAll(ExactBits& exact, const auto& table) {
        for (QuickBits quick(exact); !rest_.empty() && quick.refill();) {
            if (!readSome(quick, table)) return false;
        }
        // The quick reader must be gone by now: its destructor gives the unused bits back to
        // `exact`.
        while (!rest_.empty()) {
            if (!readSome(exact, table)) return false;
        }
        // Missing bits make decode() fail, but a repeat count cut short shows only here.
        return !exact.isExhausted();
    }

private:
    [[gnu::always_inline]] bool readSome(auto& bits, const auto& table) {
        enum { repeatLast = 16, fewZeros, manyZeros };
        const Code code = bits.decode(table);
        if (code.kind == Code::invalid) return false;
        if (code.value == repeatLast) return put(last_, 3 + bits.take(2));
        if (code.value == fewZeros) return put(0, 3 + bits.take(3));
        if (code.value == manyZeros) return put(0, 11 + bits.take(7));
        return put(code.value, 1);
    }
    bool put(std::uint8_t length, std::size_t count) {
        if (count > rest_.size()) return false;
        // A run of zeros also becomes the last length, so a repeat after it gives zeros.
        std::fill_n(rest_.begin(), count, last_ = length);
        rest_ = rest_.subspan(count);
        return true;
    }

    std::span<std::uint8_t> rest_;
    std::uint8_t last_ = 0;
};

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
    // Five bits reach 32 here, beyond the table; the literal count ends at 257 + 31 = 288, which
    // fits.
    if (distanceCount > mostDistances) return false;

    std::array<std::uint8_t, lengthCodeCount> lengthCodeLengths{};
    for (const int symbol : std::span(lengthCodeOrder).first(bits.take(4) + 4))
        lengthCodeLengths[symbol] = bits.take(3);
    CodeTable<7, lengthCodeCount> lengthCodes;
    // Symbols 0 to 18 count as literals here, so each code's value is the symbol itself.
    lengthCodes.build(lengthCodeLengths, literalMeanings);

    std::array<std::uint8_t, mostLiterals + mostDistances> storage;
    // One span for both codes, since a repeat may run from the literal lengths into the distance
    // lengths.
    const std::span lengths = std::span(storage).first(literalCount + distanceCount);
    if (!LengthReader(lengths).readAll(bits, lengthCodes)) return false;
    literals.build(lengths.first(literalCount), literalMeanings);
    distances.build(lengths.last(distanceCount), distanceMeanings);
    return true;
}

}  // namespace folioport::pdfreader::flate
