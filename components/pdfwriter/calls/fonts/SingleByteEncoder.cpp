/*
 * Maps one-byte codes to characters and back through one table. The constructor fills the table
 * from a named base, and SetDifferences() may replace it once, noting which codes depart from that
 * base. Lookups in both directions read the current table, so they follow the differences.
 */
#include "components/pdfwriter/calls/fonts/SingleByteEncoder.h"

#include <algorithm>
#include <numeric>

#include "components/pdfwriter/file/CPdfError.h"

namespace folioport::pdfwriter {
namespace {

constexpr std::pair<std::string_view, const graphics::Encoding*> baseEncodings[] = {
    {"StandardEncoding", &graphics::standardEncoding},
    {"MacExpertEncoding", &graphics::macExpertEncoding},
    {"MacRomanEncoding", &graphics::macRomanEncoding},
    {SingleByteEncoder::winAnsi, &graphics::winAnsiEncoding}};

}  // namespace

SingleByteEncoder::SingleByteEncoder(std::string_view name) : CPdfEncoder(std::string(name)) {
    const graphics::Encoding* codePage = graphics::findCodePage(name);
    const auto base = std::ranges::find(baseEncodings, codePage ? winAnsi : name, [](auto row) { return row.first; });
    if (base != std::end(baseEncodings)) {
        baseName_ = base->first;
        characters_ = *base->second;
    } else if (name == fontSpecific) {
        baseName_ = fontSpecific;
        std::iota(characters_.begin(), characters_.end(), 0);
    } else {
        throw failure(CPdfError::invalidEncoderName, name);
    }
    // This uses up the single call of SetDifferences(), so a later one on a code page encoder
    // throws invalidOperation.
    if (codePage) SetDifferences(*codePage);
}

std::string SingleByteEncoder::CodeForUnicode(char32_t character) const {
    // The lowest code wins when a character stands at several.
    const auto place = std::ranges::find(characters_, character);
    return place == characters_.end() ? std::string() : std::string(1, place - characters_.begin());
}

void SingleByteEncoder::SetDifferences(const graphics::Encoding& characters) {
    require(!hasDifferences_, CPdfError::invalidOperation);
    // The comparison needs the base table, so it must run before characters_ is overwritten.
    for (std::size_t code = 0; code < characters.size(); ++code)
        differences_[code] = characters[code] != characters_[code];
    characters_ = characters;
    hasDifferences_ = true;
}

}  // namespace folioport::pdfwriter
