#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

namespace folioport::pdfreader {

/// How many maps may lead to one another with "usecmap".
inline constexpr int deepestUseCMap = 8;

/// Cuts the PostScript of a CMap into tokens, which are pieces of its text with their brackets or slash.
class CMapTokenizer {
public:
    explicit CMapTokenizer(std::string_view text) : rest_(text) {}

    /// Empty at the end.
    std::string_view nextToken();
    /// The same within a section: empty also before a word that ends it or begins another.
    std::string_view nextOperand();

private:
    void skipSpaceAndComments();
    std::size_t tokenLength() const;

    std::string_view rest_;
};

/// The digits of a token like "<00 41>", each as its value. The surplus of a long one is dropped.
struct HexToken {
    std::array<std::uint8_t, 32> digits;
    int count = 0;

    /// Nothing for any other token, and for one without digits.
    static std::optional<HexToken> parse(std::string_view token);
    /// The same for a character code, which has one to four bytes.
    static std::optional<HexToken> parseCode(std::string_view token);

    std::uint32_t number(int first, int length) const;
    std::uint32_t number() const { return number(0, count); }
    int bytes() const { return (count + 1) / 2; }
};

}  // namespace folioport::pdfreader
