#include "platform/text/composeLetters.h"

#include <algorithm>
#include <tuple>

#include "platform/text/utf8.h"

namespace folioport {
namespace {

struct ComposedLetter {
    char32_t base;
    char32_t accent;
    char32_t composed;
};

#include "composedLetters.inc"

/// A consonant and a vowel, or such a syllable and its last consonant; else 0.
char32_t composeKorean(char32_t first, char32_t second) {
    constexpr char32_t consonants = 0x1100, vowels = 0x1161, lastConsonants = 0x11A7, syllables = 0xAC00;
    constexpr char32_t consonantCount = 19, vowelCount = 21, lastCount = 28;  // the first of the last is none
    if (first - consonants < consonantCount && second - vowels < vowelCount)
        return syllables + ((first - consonants) * vowelCount + second - vowels) * lastCount;
    const bool isOpenSyllable =
        first - syllables < consonantCount * vowelCount * lastCount && (first - syllables) % lastCount == 0;
    const bool isLast = second > lastConsonants && second < lastConsonants + lastCount;
    return isOpenSyllable && isLast ? first + second - lastConsonants : 0;
}

char32_t compose(char32_t first, char32_t second) {
    const auto key = [](const ComposedLetter& letter) { return std::tuple(letter.base, letter.accent); };
    const auto found = std::ranges::lower_bound(composedLetters, std::tuple(first, second), {}, key);
    const bool isKnown = found != std::end(composedLetters) && key(*found) == std::tuple(first, second);
    return isKnown ? found->composed : composeKorean(first, second);
}

}  // namespace

std::string composeLetters(std::string_view text) {
    if (asciiLength(text) == text.size() || !isUtf8(text)) return std::string(text);
    std::string composed;
    char32_t last = 0;
    while (!text.empty()) {
        const char32_t next = takeCharacter(text);
        if (const char32_t both = compose(last, next)) {
            last = both;
            continue;
        }
        if (last) appendUtf8(composed, last);
        last = next;
    }
    appendUtf8(composed, last);
    return composed;
}

}  // namespace folioport
