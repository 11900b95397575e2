#include "components/common/encoding/findAlphabet.h"

#include <string>

#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::common {
namespace {

/// What a character says for its alphabet, beside the one before it.
enum class Evidence { none, speaksFor, speaksAgainst };

bool isOneOf(std::u32string_view letters, char32_t character) { return letters.find(character) != letters.npos; }

Evidence frequencyOf(char32_t character, std::u32string_view frequentLetters) {
    return isOneOf(frequentLetters, character) ? Evidence::speaksFor : Evidence::none;
}

bool isLatin(char32_t c) { return (c | 0x20) >= 'a' && c < U'\u0180' && ((c | 0x20) <= 'z' || c >= U'À'); }

/// Thai signs stand above or below a letter, or one on the other.
Evidence thaiEvidence(char32_t before, char32_t character) {
    const auto isSign = [](char32_t c) {
        return c == U'\u0E31' || (c >= U'\u0E34' && c <= U'\u0E3A') || (c >= U'\u0E47' && c <= U'\u0E4E');
    };
    if (!isSign(character)) return Evidence::none;
    const bool isBorne = isSign(before) || (before >= U'\u0E01' && before <= U'\u0E2E');
    return isBorne ? Evidence::speaksFor : Evidence::speaksAgainst;
}

/// Sigma has a form of its own at the end of words, and these letters with a dieresis are rare.
Evidence greekEvidence(char32_t before, char32_t character) {
    const auto isGreek = [](char32_t c) { return c >= U'Ά' && c <= U'ώ' && c != U'·'; };
    const auto isSmall = [](char32_t c) { return c >= U'ά' && c != U'Ό' && c != U'Ύ' && c != U'Ώ'; };
    const auto isForeign = [&](char32_t c) { return isLatin(c) || (c >= 0x80 && !isGreek(c)); };
    if (isOneOf(U"ΰϊϋ", character)) return Evidence::speaksAgainst;
    if ((isGreek(before) && isForeign(character)) || (isForeign(before) && isGreek(character)))
        return Evidence::speaksAgainst;
    if (isGreek(character) && (before == U'ς' || (isGreek(before) && isSmall(before) && !isSmall(character))))
        return Evidence::speaksAgainst;
    return frequencyOf(character, U"αοιτς");
}

/// The code page has the letters of Arabic, Persian and Urdu between those of French, which their words never touch.
Evidence arabicEvidence(char32_t before, char32_t character) {
    const auto isArabic = [](char32_t c) { return c >= U'\u0620' && c < U'\u0700'; };
    if ((isArabic(before) && isLatin(character)) || (isLatin(before) && isArabic(character)))
        return Evidence::speaksAgainst;
    return frequencyOf(character, U"لمنهوي");
}

/// The tone of a vowel stands behind it, as a character of its own.
Evidence vietnameseEvidence(char32_t before, char32_t character) {
    if (character < U'\u0300' || character >= U'\u0370') return Evidence::none;
    return isOneOf(U"aăâeêioôơuưyAĂÂEÊIOÔƠUƯY", before) ? Evidence::speaksFor : Evidence::speaksAgainst;
}

/// Russian under DOS. Where other code pages have its letters, this one has frames.
Evidence dosRussianEvidence(char32_t before, char32_t character) {
    const auto isRussian = [](char32_t c) { return (c >= U'А' && c <= U'я') || c == U'ё' || c == U'Ё'; };
    const auto isForeign = [&](char32_t c) { return isLatin(c) || (c >= 0x80 && !isRussian(c)); };
    if ((isRussian(before) && isForeign(character)) || (isForeign(before) && isRussian(character)))
        return Evidence::speaksAgainst;
    return frequencyOf(character, U"оеаинтОЕАИНТ");
}

/// In Latvian and Lithuanian these letters follow others than those do that Western code pages have in their places.
/// And Western words soon have one that no Baltic word has.
Evidence balticEvidence(char32_t before, char32_t character) {
    if (isOneOf(U"āēīū", character) && isOneOf(U"bcdfghjklmnprstvzčšžģķļņ", before)) return Evidence::speaksFor;
    if (character == U'ų' && isOneOf(U"ijšč", before)) return Evidence::speaksFor;
    if (isOneOf(U"šžŠŽ", character) && isOneOf(U" \nkdiuėr", before)) return Evidence::speaksFor;
    const bool isBaltic = isOneOf(U"ąčęėįšųūžāēģīķļņõäöüĄČĘĖĮŠŲŪŽĀĒĢĪĶĻŅÕÄÖÜ×", character);
    return character >= U'À' && isLatin(character) && !isBaltic ? Evidence::speaksAgainst : Evidence::none;
}

struct Alphabet {
    std::string_view encoding;
    Evidence (*evidence)(char32_t before, char32_t character);
    bool needsPieces = false;  // of two letters, or it would be found in Western texts; see hasPiecesOf()
};

constexpr Alphabet alphabets[] = {{"CP874", thaiEvidence},          {"CP1253", greekEvidence},
                                  {"CP1256", arabicEvidence, true}, {"CP1258", vietnameseEvidence, true},
                                  {"CP866", dosRussianEvidence},    {"CP1257", balticEvidence}};

/// So is a text in which an eighth of the characters beyond ASCII speaks for the alphabet, and next to none against it.
bool isWrittenIn(const Alphabet& alphabet, std::string_view bytes) {
    constexpr std::size_t enoughBytes = 2048, leastCount = 3, leastShare = 8, mostAgainst = 20;
    const std::string text = decodeText(bytes.substr(0, enoughBytes), alphabet.encoding);
    std::size_t letters = 0, supporting = 0, opposing = 0;
    char32_t before = '\n';
    for (std::string_view rest = text; !rest.empty();) {
        const char32_t character = takeCharacter(rest);
        const Evidence evidence = alphabet.evidence(before, character);
        letters += character >= 0x80;
        supporting += evidence == Evidence::speaksFor;
        opposing += evidence == Evidence::speaksAgainst || character == replacementCharacter;
        before = character;
    }
    return supporting >= leastCount && supporting * leastShare > letters && opposing * mostAgainst <= supporting;
}

}  // namespace

std::string_view findAlphabet(std::string_view bytes) {
    const bool hasPieces = hasPiecesOf(2, bytes);
    for (const Alphabet& alphabet : alphabets)
        if ((!alphabet.needsPieces || hasPieces) && isWrittenIn(alphabet, bytes)) return alphabet.encoding;
    return {};
}

bool hasPiecesOf(std::size_t leastLength, std::string_view bytes, unsigned char firstLetter) {
    std::size_t pieces = 0, longOnes = 0, length = 0;
    for (const unsigned char byte : bytes) {
        length = byte >= firstLetter ? length + 1 : 0;
        pieces += length == 1;
        longOnes += length == leastLength;
    }
    return 5 * longOnes > pieces;
}

}  // namespace folioport::common
