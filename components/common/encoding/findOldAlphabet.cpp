#include "components/common/encoding/findOldAlphabet.h"

#include <algorithm>
#include <string>

#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::common {
namespace {

constexpr std::string_view oldAlphabets[] = {"CP850", "MACINTOSH"};
constexpr char16_t noCharacter = 0xFFFD;

bool isAmong(std::u16string_view characters, char16_t character) {
    return characters.find(character) != characters.npos;
}

bool isSmallLatin(char16_t c) {
    if (c < 0x100) return (c >= 'a' && c <= 'z') || (c >= u'ß' && c != u'÷');
    const bool hasEvenNumber = (c >= u'Ĺ' && c <= u'ň') || c >= u'Ź';
    return c <= u'ž' && c != u'ı' && c % 2 == !hasEvenNumber;
}

bool isCapitalLatin(char16_t c) {
    return (c >= 'A' && c <= 'Z') || (c >= u'À' && c <= u'ž' && c != u'×' && c != u'÷' && !isSmallLatin(c));
}

/// 1 when a character within a word or behind it is a letter or an apostrophe where its `usual` reading can't stand,
/// and below 0 when it can't stand there itself.
int evidenceOf(char16_t character, char16_t usual, char16_t before, char16_t next) {
    constexpr int rare = -4, wrong = -20;
    const bool isSmall = isSmallLatin(character), isCapital = isCapitalLatin(character);
    const bool followsSmall = isSmallLatin(before), precedesSmall = isSmallLatin(next);
    if (usual == noCharacter) return (isSmall && !isCapitalLatin(next)) || (isCapital && !followsSmall);
    if (!isSmall && character != u'’') return isSmallLatin(usual) ? wrong : followsSmall && isCapital ? rare : 0;
    constexpr std::u16string_view betweenWords = u"‘’“”–—…•™·µªº\u00A0\u00AD", beforeWords = u"‚„ˆ˜‹";
    if (isSmallLatin(usual) || isAmong(betweenWords, usual)) return 0;
    return precedesSmall || (followsSmall && (isCapitalLatin(usual) || isAmong(beforeWords, usual)));
}

/// How many characters speak for a text: at least two, or all that could, and an eighth of these. Else 0 or less, as
/// when all would be the same sign: that can separate words, or end them, as in "InnenØ 20 mm".
int evidenceOf(std::u16string_view text, std::u16string_view usual) {
    constexpr int leastSum = 2, leastShare = 8;
    int sum = 0, count = 0;
    char16_t before = ' ', separator = 0;
    bool mayBeSeparators = true;
    for (std::size_t i = 0; i < std::min(text.size(), usual.size()); before = text[i++]) {
        const bool followsLetter = before < 0x80 && (isSmallLatin(before) || isCapitalLatin(before));
        if (text[i] < 0x80 || (!followsLetter && usual[i] != noCharacter)) continue;
        const char16_t next = i + 1 < text.size() ? text[i + 1] : u' ';
        const int evidence = evidenceOf(text[i], usual[i], before, next);
        sum += evidence;
        ++count;
        if (evidence <= 0) continue;
        if (separator == 0) separator = usual[i];
        const bool isSign = !isCapitalLatin(usual[i]) || (usual[i] == u'Ø' && !isSmallLatin(next));
        if (usual[i] != separator || usual[i] == noCharacter || !isSign) mayBeSeparators = false;
    }
    return mayBeSeparators || sum < std::min(leastSum, count) || sum * leastShare < count ? 0 : sum;
}

}  // namespace

std::string_view findOldAlphabet(std::string_view bytes, std::string_view likeliest) {
    const std::u16string usual = toUtf16(decodeText(bytes, likeliest));
    std::string_view found;
    for (int greatest = 0; const std::string_view encoding : oldAlphabets) {
        const int evidence = evidenceOf(toUtf16(decodeText(bytes, encoding)), usual);
        if (evidence > greatest) greatest = evidence, found = encoding;
    }
    return found;
}

}  // namespace folioport::common
