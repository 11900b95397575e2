/*
 * Makes font tags in two ways, by hashing a list of glyphs or by counting on from the tag before.
 */
#include "components/pdfwriter/fonts/subsetTag.h"

namespace folioport::pdfwriter {
namespace {

constexpr int subsetTagLength = 6;

}  // namespace

std::string subsetTagOf(std::span<const std::uint16_t> glyphs) {
    constexpr std::uint64_t fnvBasis = 0xCBF29CE484222325, fnvPrime = 0x100000001B3, letterCount = 26;
    std::uint64_t hash = fnvBasis;
    for (const std::uint16_t glyph : glyphs) hash = (hash ^ glyph) * fnvPrime;
    std::string tag;
    // The hash is read as digits in base 26, the lowest first: a remainder of 0 gives A, 25 gives
    // Z.
    for (; tag.size() < subsetTagLength; hash /= letterCount) tag += 'A' + hash % letterCount;
    return tag;
}

std::string nextSubsetTag(std::string tag, bool forCollection) {
    if (tag.empty()) return forCollection ? "QXAAAA" : "BAAAAA";
    for (int step = 0; step < subsetTagLength; ++step) {
        // Collections carry to the left, from QXAAAZ to QXAABA, the others to the right, from
        // ZAAAAA to ABAAAA.
        char& letter = tag[forCollection ? subsetTagLength - 1 - step : step];
        if (++letter <= 'Z') break;
        letter = 'A';
    }
    return tag;
}

}  // namespace folioport::pdfwriter
