#include "components/pdfreader/cmaps/UnicodeOutputMap.h"

#include "components/pdfreader/cmaps/textLines.h"
#include "graphics/fonts/tables/encodings.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t longestRangeCode = 4;
constexpr std::size_t longestOutputCode = 16;

/// Where the glyph list has the small capitals and old-style forms of Latin-1's characters.
constexpr char32_t smallForms = 0xF700;

std::string bigEndianBytes(std::uint32_t number, int length) {
    std::string bytes;
    while (length-- > 0) bytes += static_cast<char>(number >> 8 * length);
    return bytes;
}

}  // namespace

std::shared_ptr<const UnicodeOutputMap> UnicodeOutputMap::builtIn(std::string_view encodingName) {
    const auto shared = [](UnicodeOutputMap map) { return std::make_shared<const UnicodeOutputMap>(std::move(map)); };
    if (encodingName == "Latin1") return shared(latin1());
    if (encodingName == "ASCII7") return shared(ascii7());
    if (encodingName == "Symbol") return shared(inverseOf(graphics::symbolEncoding));
    if (encodingName == "ZapfDingbats") return shared(inverseOf(graphics::zapfDingbatsEncoding));
    if (encodingName == "UTF-8") return shared(UnicodeOutputMap(Form::utf8));
    if (encodingName == "UCS-2") return shared(UnicodeOutputMap(Form::ucs2));
    return nullptr;
}

// What Latin-1 and ASCII have in common.
UnicodeOutputMap UnicodeOutputMap::plainText() {
    UnicodeOutputMap map;
    map.addBytes('\n', '\n', '\n');
    map.addBytes('\f', '\r', '\f');
    map.addBytes(' ', '_', ' ');
    map.addBytes('a', '~', 'a');
    map.addBytes(smallForms + '0', smallForms + '9', '0');
    map.addBytes(smallForms + 'a', smallForms + 'z', 'A');
    for (const char sign : {'!', '$', '&', '?'}) map.addBytes(smallForms + sign, smallForms + sign, sign);
    map.addSubstitutions({{U"\u00A0", " "},  {U"Č", "C"},        {U"č", "c"},  {U"ı", "i"},       {U"Ł\uF6F9", "L"},
                          {U"ł", "l"},       {U"Œ\uF6FA", "OE"}, {U"œ", "oe"}, {U"Š\uF6FD", "S"}, {U"š", "s"},
                          {U"Ÿ\uF7FF", "Y"}, {U"Ž\uF6FF", "Z"},  {U"ž", "z"},  {U"ˆ", "^"},       {U"˜\uF6FE", "~"},
                          {U"—", "--"},      {U"‘", "`"},        {U"’", "'"},  {U"‚", ","},       {U"“”", "\""},
                          {U"„", ",,"},      {U"…", "..."},      {U"‹", "<"},  {U"›", ">"},       {U"⁄", "/"},
                          {U"™", "TM"},      {U"−", "-"},        {U"ﬀ", "ff"}, {U"ﬁ", "fi"},      {U"ﬂ", "fl"},
                          {U"ﬃ", "ffi"},     {U"ﬄ", "ffl"}});
    return map;
}

UnicodeOutputMap UnicodeOutputMap::latin1() {
    UnicodeOutputMap map = plainText();
    map.addBytes('`', '`', '`');
    map.addBytes(0xA1, 0xAC, 0xA1);
    map.addBytes(0xAE, 0xFF, 0xAE);
    map.addBytes(smallForms + 0xA1, smallForms + 0xA2, 0xA1);
    map.addBytes(smallForms + 0xBF, smallForms + 0xBF, 0xBF);
    map.addBytes(smallForms + 0xE0, smallForms + 0xF6, 0xC0);
    map.addBytes(smallForms + 0xF8, smallForms + 0xFE, 0xD8);
    map.addSubstitutions({{U"˚\uF6FC", "\xB0"}, {U"–", "\xAD"}, {U"•", "\xB7"}});
    return map;
}

UnicodeOutputMap UnicodeOutputMap::ascii7() {
    UnicodeOutputMap map = plainText();
    map.addSubstitutions(
        {{U"ÀÁÂÃÄÅ", "A"}, {U"Æ", "AE"},   {U"Ç", "C"}, {U"Ð", "D"},      {U"ÈÉÊË", "E"}, {U"ÌÍÎÏ", "I"}, {U"Ñ", "N"},
         {U"ÒÓÔÕÖØ", "O"}, {U"ÙÚÛÜ", "U"}, {U"Ý", "Y"}, {U"àáâãäå", "a"}, {U"æ", "ae"},   {U"ç", "c"},    {U"ð", "d"},
         {U"èéêë", "e"},   {U"ìíîï", "i"}, {U"ñ", "n"}, {U"òóôõöø", "o"}, {U"ùúûü", "u"}, {U"ýÿ", "y"},   {U"ß", "ss"},
         {U"×", "x"},      {U"÷", "/"},    {U"¦", "|"}, {U"©", "(c)"},    {U"®", "(R)"},  {U"·•", "*"},   {U"¼", "1/4"},
         {U"½", "1/2"},    {U"¾", "3/4"},  {U"–", "-"}});
    constexpr char32_t toSmallLetter = U'à' - U'À';
    for (char32_t capital = U'À'; capital <= U'Ý'; ++capital) {
        if (capital != U'×') map.exceptions_[smallForms + capital + toSmallLetter] = map.encode(capital);
    }
    return map;
}

UnicodeOutputMap UnicodeOutputMap::inverseOf(const graphics::Encoding& encoding) {
    UnicodeOutputMap map;
    for (int code = 255; code >= ' '; --code) {
        if (encoding[code] != 0) map.addBytes(encoding[code], encoding[code], code);
    }
    return map;
}

void UnicodeOutputMap::addSubstitutions(std::initializer_list<Substitution> substitutions) {
    for (const auto& [characters, bytes] : substitutions) {
        for (const char32_t character : characters) exceptions_[character] = bytes;
    }
}

UnicodeOutputMap UnicodeOutputMap::parse(std::string_view text) {
    UnicodeOutputMap map;
    while (!text.empty()) map.addLine(takeLine(text));
    return map;
}

void UnicodeOutputMap::addLine(std::string_view line) {
    const auto first = leadingHexadecimal(takeWord(line));
    const auto second = takeWord(line);
    const auto third = takeWord(line);
    const auto last = third ? leadingHexadecimal(second) : first;
    if (!first || !second || !last) return;

    const std::string_view code = third ? *third : *second;
    const std::size_t length = code.size() / 2;
    if (length <= longestRangeCode) {
        if (const auto number = leadingHexadecimal(code))
            ranges_.assign(*first, *last, {*number, static_cast<int>(length)});
    } else if (!third && length <= longestOutputCode) {
        std::string bytes;
        for (std::size_t i = 0; i < length; ++i)
            bytes += static_cast<char>(leadingHexadecimal(code.substr(2 * i, 2)).value_or(0));
        exceptions_.emplace(*first, std::move(bytes));
    }
}

std::string UnicodeOutputMap::encode(char32_t character) const {
    std::string bytes;
    if (form_ == Form::utf8 && character <= 0x10FFFF) appendUtf8(bytes, character);
    if (form_ == Form::ucs2 && character <= 0xFFFF) bytes = bigEndianBytes(character, 2);
    if (const auto* range = ranges_.find(character))
        return bigEndianBytes(range->value.number + (character - range->origin), range->value.length);
    const auto exception = exceptions_.find(character);
    return exception != exceptions_.end() ? exception->second : bytes;
}

}  // namespace folioport::pdfreader
