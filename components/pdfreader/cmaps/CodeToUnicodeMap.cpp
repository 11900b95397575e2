#include "components/pdfreader/cmaps/CodeToUnicodeMap.h"

#include <algorithm>
#include <utility>

#include "components/pdfreader/cmaps/CMapTokenizer.h"
#include "components/pdfreader/cmaps/textLines.h"
#include "components/pdfreader/settings/EngineSettings.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {
namespace {

constexpr int digitsOfUnit = 4;

bool isHighSurrogate(char32_t unit) { return unit >= 0xD800 && unit <= 0xDBFF; }
bool isLowSurrogate(char32_t unit) { return unit >= 0xDC00 && unit <= 0xDFFF; }

bool isVariationSelector(char32_t character) {
    return (character >= 0xFE00 && character <= 0xFE0F) || (character >= 0xE0100 && character <= 0xE01EF);
}

std::u32string charactersOfUnits(std::u32string_view units) {
    std::u32string characters;
    for (std::size_t i = 0; i < units.size(); ++i) {
        const char32_t unit = units[i];
        if (isHighSurrogate(unit) && i + 1 < units.size() && isLowSurrogate(units[i + 1]))
            characters += 0x10000 + ((unit & 0x3FF) << 10 | (units[++i] & 0x3FF));
        else if (isHighSurrogate(unit) || isLowSurrogate(unit) || unit > 0x10FFFF)
            characters += replacementCharacter;
        else if (unit != 0)
            characters += unit;
    }
    return characters;
}

// So word processors name the letters of equations.
bool isMathLetterTwice(std::u32string_view units) {
    constexpr char32_t highSurrogate = 0xD835;  // of all mathematical letters, and of nothing else
    return units.size() == 4 && units[0] == highSurrogate && units.substr(0, 2) == units.substr(2);
}

}  // namespace

CodeToUnicodeMap CodeToUnicodeMap::fromCodeTable(std::span<const char32_t> characters) {
    CodeToUnicodeMap map;
    for (std::uint32_t code = 0; code < characters.size(); ++code) {
        if (characters[code] != 0) map.setUnits(code, {&characters[code], 1});
    }
    return map;
}

CodeToUnicodeMap CodeToUnicodeMap::parseToUnicode(std::string_view text, const EngineSettings& settings) {
    CodeToUnicodeMap map;
    map.mergeToUnicode(text, settings);
    return map;
}

CodeToUnicodeMap CodeToUnicodeMap::parseCidToUnicode(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) {
        std::string_view line = takeLine(text);
        characters += leadingHexadecimal(takeWord(line)).value_or(0);
    }
    return fromCodeTable(characters);
}

CodeToUnicodeMap CodeToUnicodeMap::parseUnicodeToUnicode(std::string_view text) {
    CodeToUnicodeMap map;
    while (!text.empty()) {
        std::string_view line = takeLine(text);
        std::u32string numbers;
        while (const auto number = leadingHexadecimal(takeWord(line))) numbers += *number;
        if (numbers.size() > 1) map.setUnits(numbers[0], numbers.substr(1));
    }
    return map;
}

void CodeToUnicodeMap::mergeToUnicode(std::string_view text, const EngineSettings& settings, int depth) {
    CMapTokenizer tokens(text);
    bool mayUseAnother = depth < deepestUseCMap;
    for (std::string_view previous, token; !(token = tokens.nextToken()).empty(); previous = token) {
        if (token == "beginbfchar") readChars(tokens);
        if (token == "beginbfrange") readRanges(tokens);
        if (token == "usecmap" && previous.starts_with('/') && std::exchange(mayUseAnother, false))
            mergeToUnicode(settings.readToUnicodeFile(previous.substr(1)).value_or(""), settings, depth + 1);
    }
}

void CodeToUnicodeMap::readChars(CMapTokenizer& tokens) {
    for (std::string_view first; !(first = tokens.nextOperand()).empty();) {
        const auto code = HexToken::parseCode(first);
        const std::string_view destination = tokens.nextOperand();
        if (code) addToken(code->number(), code->number(), destination);
    }
}

void CodeToUnicodeMap::readRanges(CMapTokenizer& tokens) {
    for (std::string_view first; !(first = tokens.nextOperand()).empty();) {
        const auto low = HexToken::parseCode(first);
        const auto high = HexToken::parseCode(tokens.nextOperand());
        const auto [firstCode, lastCode] = low && high ? std::pair(low->number(), high->number()) : std::pair(1u, 0u);
        const std::string_view destination = tokens.nextOperand();
        if (destination == "[")
            readRangeArray(tokens, firstCode, lastCode);
        else
            addToken(firstCode, lastCode, destination);
    }
}

void CodeToUnicodeMap::readRangeArray(CMapTokenizer& tokens, std::uint64_t first, std::uint32_t last) {
    for (std::string_view token; !(token = tokens.nextOperand()).empty() && token != "]"; ++first) {
        if (first <= last) addToken(first, first, token);
    }
}

void CodeToUnicodeMap::addToken(std::uint32_t first, std::uint32_t last, std::string_view destination) {
    if (destination == "<>") add(first, last, {});
    const auto digits = HexToken::parse(destination);
    if (!digits) return;
    const int digitsEach = std::min(digits->count, digitsOfUnit);
    std::array<char32_t, mostUnits> units;
    std::size_t count = std::min<std::size_t>(digits->count / digitsEach, units.size());
    for (std::size_t i = 0; i < count; ++i) units[i] = digits->number(i * digitsEach, digitsEach);
    if (isMathLetterTwice({units.data(), count})) count /= 2;

    // Of two texts of several units for one code, the first stays.
    const auto* earlier = count > 1 && first == last ? ranges_.find(first) : nullptr;
    if (!earlier || earlier->value.count <= 1) add(first, last, {units.data(), count});
}

void CodeToUnicodeMap::setUnits(std::uint32_t code, std::u32string_view characters) {
    add(code, code, characters.substr(0, mostUnits));
}

void CodeToUnicodeMap::add(std::uint32_t first, std::uint32_t last, std::u32string_view units) {
    ranges_.assign(first, last, {static_cast<std::uint32_t>(units_.size()), static_cast<std::uint32_t>(units.size())});
    units_ += units;
}

std::u32string CodeToUnicodeMap::lookup(std::uint32_t code) const {
    const auto* range = ranges_.find(code);
    if (!range || range->value.count == 0) return {};
    std::u32string units = units_.substr(range->value.start, range->value.count);
    units.back() += code - range->origin;
    std::u32string characters = charactersOfUnits(units);
    if (dropsVariationSelectors_) std::erase_if(characters, isVariationSelector);
    return characters;
}

bool CodeToUnicodeMap::isEmptyAt(std::uint32_t code) const {
    const auto* range = ranges_.find(code);
    return range && range->value.count == 0;
}

std::string CodeToUnicodeMap::text(std::uint32_t code) const {
    std::string text;
    for (const char32_t character : lookup(code)) appendUtf8(text, character);
    return text;
}

}  // namespace folioport::pdfreader
