#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "components/pdfreader/cmaps/RangeMap.h"

namespace folioport::pdfreader {

class CMapTokenizer;
class EngineSettings;

/// The text of each character code, or of each CID. Codes count by their value, whatever their length.
class CodeToUnicodeMap {
public:
    /// Of UTF-16, for one code.
    static constexpr std::size_t mostUnits = 8;

    /// The character of each code from 0 on; 0 where it has none.
    static CodeToUnicodeMap fromCodeTable(std::span<const char32_t> characters);
    /// The sound entries of a ToUnicode stream.
    static CodeToUnicodeMap parseToUnicode(std::string_view text, const EngineSettings& settings);
    /// Line n holds the character of CID n, in hexadecimal digits.
    static CodeToUnicodeMap parseCidToUnicode(std::string_view text);
    /// Each line holds a character and those that replace it.
    static CodeToUnicodeMap parseUnicodeToUnicode(std::string_view text);

    /// Lays the entries of a ToUnicode stream over these. `depth` counts the maps that led here.
    void mergeToUnicode(std::string_view text, const EngineSettings& settings, int depth = 0);
    void setUnits(std::uint32_t code, std::u32string_view characters);
    void dropVariationSelectors() { dropsVariationSelectors_ = true; }

    /// The characters of a code, with surrogate pairs joined and a lone half as U+FFFD; empty when it has none.
    std::u32string lookup(std::uint32_t code) const;
    /// Whether a ToUnicode stream says that the code has no text.
    bool isEmptyAt(std::uint32_t code) const;
    /// The same as lookup() in UTF-8.
    std::string text(std::uint32_t code) const;
    bool empty() const { return ranges_.empty(); }

private:
    /// The text of a range's first code; its last unit counts up with the code.
    struct Units {
        std::uint32_t start;  // in units_
        std::uint32_t count;
    };

    void readChars(CMapTokenizer& tokens);
    void readRanges(CMapTokenizer& tokens);
    void readRangeArray(CMapTokenizer& tokens, std::uint64_t first, std::uint32_t last);
    void addToken(std::uint32_t first, std::uint32_t last, std::string_view destination);
    void add(std::uint32_t first, std::uint32_t last, std::u32string_view units);

    RangeMap<Units> ranges_;
    std::u32string units_;
    bool dropsVariationSelectors_ = false;
};

}  // namespace folioport::pdfreader
