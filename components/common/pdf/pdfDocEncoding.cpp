#include "components/common/pdf/pdfDocEncoding.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "platform/text/utf8.h"

namespace folioport::pdf {

namespace {

/// Latin-1, but for accents from 0x18 on, and punctuation and letters from 0x7F on.
constexpr auto pdfDocCharacters = [] {
    std::array<char32_t, 256> characters{};
    std::iota(characters.begin(), characters.end(), 0);
    std::ranges::copy(std::u32string_view(U"˘ˇˆ˙˝˛˚˜"), characters.begin() + 0x18);
    std::ranges::copy(std::u32string_view(U"\uFFFD•†‡…—–ƒ⁄‹›−‰„“”‘’‚™ﬁﬂŁŒŠŸŽıłœšž\uFFFD€"), characters.begin() + 0x7F);
    characters[0xAD] = replacementCharacter;
    return characters;
}();

}  // namespace

std::optional<std::string> toPdfDocEncoding(std::string_view utf8) {
    std::string bytes;
    while (!utf8.empty()) {
        const char32_t character = takeCharacter(utf8);
        const auto found = std::ranges::find(pdfDocCharacters, character);
        if (found == pdfDocCharacters.end() || character == replacementCharacter) return std::nullopt;
        bytes += static_cast<char>(found - pdfDocCharacters.begin());
    }
    return bytes;
}

std::string fromPdfDocEncoding(std::string_view bytes) {
    std::string utf8;
    for (const unsigned char byte : bytes) appendUtf8(utf8, pdfDocCharacters[byte]);
    return utf8;
}

}  // namespace folioport::pdf
