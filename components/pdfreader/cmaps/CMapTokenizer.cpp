#include "components/pdfreader/cmaps/CMapTokenizer.h"

#include "components/common/pdf/characters.h"

namespace folioport::pdfreader {
namespace {

enum class CharacterClass : std::uint8_t { regular, space, delimiter };

constexpr auto characterClasses = [] {
    std::array<CharacterClass, 256> classes{};
    for (const unsigned char space : pdf::whiteSpace) classes[space] = CharacterClass::space;
    for (const unsigned char delimiter : pdf::delimiters) classes[delimiter] = CharacterClass::delimiter;
    return classes;
}();

CharacterClass classOf(char character) { return characterClasses[static_cast<unsigned char>(character)]; }

int valueOfDigit(char digit) {
    if (digit >= '0' && digit <= '9') return digit - '0';
    if (digit >= 'a' && digit <= 'f') return digit - 'a' + 10;
    if (digit >= 'A' && digit <= 'F') return digit - 'A' + 10;
    return -1;
}

}  // namespace

std::string_view CMapTokenizer::nextToken() {
    skipSpaceAndComments();
    if (rest_.empty()) return {};
    const std::string_view token = rest_.substr(0, tokenLength());
    rest_.remove_prefix(token.size());
    return token;
}

std::string_view CMapTokenizer::nextOperand() {
    skipSpaceAndComments();
    return rest_.starts_with("end") || rest_.starts_with("begin") ? std::string_view() : nextToken();
}

void CMapTokenizer::skipSpaceAndComments() {
    for (bool inComment = false; !rest_.empty(); rest_.remove_prefix(1)) {
        const char character = rest_.front();
        inComment = character == '%' || (inComment && character != '\n' && character != '\r');
        if (!inComment && classOf(character) != CharacterClass::space) return;
    }
}

std::size_t CMapTokenizer::tokenLength() const {
    if (rest_.starts_with("<<")) return 2;
    std::size_t end = 1;
    const auto skipWhile = [&](auto goesOn) {
        while (end < rest_.size() && goesOn(rest_[end])) ++end;
        return end;
    };
    switch (rest_.front()) {
        case '[':
        case ']':
        case '>': return 1;
        case '(': return skipWhile([&](char next) { return next != ')' || rest_[end - 1] == '\\'; }) + 1;
        case '<': return skipWhile([](char next) { return next != '>'; }) + 1;
        default: return skipWhile([](char next) { return classOf(next) == CharacterClass::regular; });
    }
}

std::optional<HexToken> HexToken::parse(std::string_view token) {
    if (!token.starts_with('<') || !token.ends_with('>')) return std::nullopt;
    HexToken parsed;
    for (const char character : token.substr(1, token.size() - 2)) {
        if (classOf(character) == CharacterClass::space) continue;
        const int digit = valueOfDigit(character);
        if (digit < 0) return std::nullopt;
        if (parsed.count < std::ssize(parsed.digits)) parsed.digits[parsed.count++] = digit;
    }
    return parsed.count > 0 ? std::optional(parsed) : std::nullopt;
}

std::optional<HexToken> HexToken::parseCode(std::string_view token) {
    const auto parsed = parse(token);
    return parsed && parsed->bytes() <= int{sizeof(std::uint32_t)} ? parsed : std::nullopt;
}

std::uint32_t HexToken::number(int first, int length) const {
    std::uint32_t value = 0;
    for (int i = first; i < first + length; ++i) value = value << 4 | digits[i];
    return value;
}

}  // namespace folioport::pdfreader
