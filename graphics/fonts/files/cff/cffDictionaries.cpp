/*
 * Turns the bytes of CFF dictionaries into structs whose members start with their defaults, so an
 * absent key keeps its default. One loop walks the entries and passes each operator with its
 * operands to a function that stores them; keys without a case are ignored, and of a repeated key
 * the last entry counts. A font dictionary is read as a top dictionary first, only to learn its
 * matrix and where its private dictionary lies.
 */
#include "graphics/fonts/files/cff/cffDictionaries.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "graphics/fonts/files/CFontFileBase.h"
#include "graphics/fonts/files/cff/CffReader.h"

namespace folioport::graphics {
namespace {

constexpr int cffPrivateKey = 18, cffSubroutinesKey = 19, cffMatrixKey = cffEscaped(7);
constexpr int largestPrivateDictionary = UINT16_MAX;

/// False when the dictionary ends within a token.
bool forEachCffEntry(std::string_view dictionary, auto take) {
    CffReader reader(dictionary, CffReader::Mode::dictionary);
    // Operands come before their operator, so they are cleared only after the entry has been
    // taken. Numbers after the last operator belong to no entry and are dropped.
    for (CffOperands operands; const auto key = reader.nextOperator(operands); operands.clear()) take(*key, operands);
    return !reader.failed();
}

CffMatrix cffMatrixOf(const CffOperands& values) {
    return {values[0], values[1], values[2], values[3], values[4], values[5]};
}

/// Each of the values is written as its distance from the one before.
std::vector<double> summedStems(const CffOperands& values, int most = 12) {
    // The values -15, 15, 700, 10 become -15, 0, 700, 710. Values beyond the limit are left out
    // before the sum.
    std::vector<double> sums(std::min(values.count(), most));
    std::partial_sum(values.all().begin(), values.all().begin() + sums.size(), sums.begin());
    return sums;
}

std::vector<double> summedZones(const CffOperands& values, int most) {
    CffOperands whole;
    // Each distance is cut to a whole number before it is added, so 10.6 and 10.6 give 10 and 20,
    // not 10 and 21.
    for (int index = 0; index < values.count(); ++index) whole.push(values.integer(index));
    return summedStems(whole, most);
}

void storeTopEntry(CffTopDict& top, int key, const CffOperands& values) {
    // A key without operands stores 0 and not the default: an empty entry for the underline
    // position makes it 0 instead of -100.
    const int integer = values.integer(0);
    switch (key) {
        case 0: top.version = integer; break;
        case 1: top.notice = integer; break;
        case 2: top.fullName = integer; break;
        case 3: top.familyName = integer; break;
        case 4: top.weight = integer; break;
        case 5: top.fontBox = {values[0], values[1], values[2], values[3]}; break;
        case 13: top.uniqueId = integer; break;
        case 15: top.charsetOffset = integer; break;
        case 16: top.encodingOffset = integer; break;
        case 17: top.charStringsOffset = integer; break;
        case cffEscaped(0): top.copyright = integer; break;
        case cffEscaped(1): top.isFixedPitch = integer != 0; break;
        case cffEscaped(2): top.italicAngle = values[0]; break;
        case cffEscaped(3): top.underlinePosition = values[0]; break;
        case cffEscaped(4): top.underlineThickness = values[0]; break;
        case cffEscaped(5): top.paintType = integer; break;
        case cffEscaped(6): top.charStringType = integer; break;
        case cffEscaped(8): top.strokeWidth = values[0]; break;
        case cffEscaped(36): top.fontDictionariesOffset = integer; break;
        case cffEscaped(37): top.fontDictSelectOffset = integer; break;
        case cffMatrixKey: top.fontMatrix = cffMatrixOf(values); break;
        case cffPrivateKey:
            // The size comes first and the offset second, the reverse of the parameters of
            // readPrivateDictionary.
            top.privateSize = integer;
            top.privateOffset = values.integer(1);
            break;
        case CffTopDict::cidKeyed:
            // The first two operands are numbers of strings, the third is a plain number.
            top.registry = integer;
            top.ordering = values.integer(1);
            top.supplement = values.integer(2);
            break;
    }
}

void storePrivateEntry(CffPrivateDict& hints, int key, const CffOperands& values) {
    // Zones are pairs of edges, so these limits allow seven and five of them.
    constexpr int mostBlues = 14, mostOtherBlues = 10;
    switch (key) {
        case 6: hints.blueValues = summedZones(values, mostBlues); break;
        case 7: hints.otherBlues = summedZones(values, mostOtherBlues); break;
        case 8: hints.familyBlues = summedZones(values, mostBlues); break;
        case 9: hints.familyOtherBlues = summedZones(values, mostOtherBlues); break;
        case 10: hints.standardHorizontalStem = values[0]; break;
        case 11: hints.standardVerticalStem = values[0]; break;
        case 20: hints.defaultWidth = values[0]; break;
        case 21: hints.nominalWidth = values[0]; break;
        case cffEscaped(9): hints.blueScale = values[0]; break;
        case cffEscaped(10): hints.blueShift = values.integer(0); break;
        case cffEscaped(11): hints.blueFuzz = values.integer(0); break;
        case cffEscaped(12): hints.horizontalStems = summedStems(values); break;
        case cffEscaped(13): hints.verticalStems = summedStems(values); break;
        // The member is optional, so an explicit false stays distinct from a missing entry.
        case cffEscaped(14): hints.forceBold = values[0] != 0; break;
        case cffEscaped(15): hints.forceBoldThreshold = values[0]; break;
        case cffEscaped(17): hints.languageGroup = values.integer(0); break;
        case cffEscaped(18): hints.expansionFactor = values[0]; break;
        case cffEscaped(19): hints.initialRandomSeed = values.integer(0); break;
    }
}

}  // namespace

std::optional<CffTopDict> readTopDictionary(std::string_view dictionary) {
    CffTopDict top;
    const bool isSound = forEachCffEntry(dictionary, [&](int key, const CffOperands& values) {
        // Set once, because the kind of the font depends on which operator comes first. It stays
        // -1 for a dictionary without operators.
        if (top.firstOperator < 0) top.firstOperator = key;
        storeTopEntry(top, key, values);
    });
    return isSound ? std::optional(top) : std::nullopt;
}

std::optional<CffPrivateDict> readPrivateDictionary(std::string_view font, int offset, int size) {
    CffPrivateDict hints;
    // A font without a private dictionary is not damaged; it gets the defaults.
    if (offset == 0 || size == 0) return hints;
    if (size > largestPrivateDictionary || !CFontFileBase(font).isRangeInFile(offset, size)) return std::nullopt;
    const bool isSound = forEachCffEntry(font.substr(offset, size), [&](int key, const CffOperands& values) {
        // This key is handled here because its index lies outside the dictionary, and reading it
        // takes the whole font and the dictionary's offset.
        if (key != cffSubroutinesKey) return storePrivateEntry(hints, key, values);
        // The operand counts from the start of the private dictionary: at offset 1000, an operand
        // of 40 leads to 1040. The sum has 64 bits since two 32-bit values could overflow.
        const std::int64_t position = std::int64_t{offset} + values.integer(0);
        hints.subroutines = CffIndex::readIndexHeader(font, position).value_or(CffIndex());
    });
    return isSound ? std::optional(std::move(hints)) : std::nullopt;
}

std::optional<CffPrivateDict> readFontDictionary(std::string_view font, std::string_view dictionary) {
    CffTopDict entries;
    bool lacksOperands = false;
    const bool isSound = forEachCffEntry(dictionary, [&](int key, const CffOperands& values) {
        // Missing operands would read as 0 and pass for a font without a private dictionary, so
        // they are noted here and the entry is refused. An entry that lacks the key altogether
        // still gets the defaults.
        lacksOperands |= key == cffPrivateKey && values.count() < 2;
        storeTopEntry(entries, key, values);
    });
    if (!isSound || lacksOperands) return std::nullopt;
    auto hints = readPrivateDictionary(font, entries.privateOffset, entries.privateSize);
    // The matrix stands in the font dictionary and not in the private one, so it is added after
    // the hints have been read.
    if (hints) hints->fontMatrix = entries.fontMatrix;
    return hints;
}

}  // namespace folioport::graphics
