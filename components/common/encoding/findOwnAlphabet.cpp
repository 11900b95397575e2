/*
 * Tests whether a text fits the one code page that belongs to the user's language. The locale
 * picks an entry of the table, the start of the text is decoded with its code page, and one
 * character that is neither ASCII, a common sign nor in the entry's ranges refuses it. So does an
 * order of letters that mayFollow() rules out. A refusal, like a locale without an entry, gives an
 * empty result.
 */
#include "components/common/encoding/findOwnAlphabet.h"

#include <algorithm>
#include <string>

#include "components/common/encoding/findAlphabet.h"
#include "platform/text/CodePage.h"
#include "platform/text/userLocale.h"
#include "platform/text/utf8.h"

namespace folioport::common {
namespace {

struct OwnAlphabet {
    // The start of the locale's name: "zh_TW" finds Big5, while "zh_CN" falls through to "zh".
    std::string_view language;
    std::string_view encoding;
    std::u32string_view ranges;  // of its letters beyond ASCII: the first and the last of each
};

/// A longer name comes before the one that it begins with.
constexpr OwnAlphabet ownAlphabets[] = {{"ar", "CP1256", U"،؟ءْ"},
                                        {"be", "CP1251", U"АяЁЁёёІІііЎЎўў"},
                                        {"bg", "CP1251", U"Ая"},
                                        {"el", "CP1253", U"ΆΆΈώ"},
                                        {"fa", "CP1256", U"،؟ءْپپچچژژککگگ"},
                                        {"he", "CP1255", U"את"},
                                        {"ja", "Shift_JIS", U"\u3000】ぁヿ一鿿！～"},
                                        {"ko", "EUC-KR", U"\u3000】가힣"},
                                        {"mk", "CP1251", U"ЃЃЅЅЈЌЏЏАшѓѓѕѕјќџџ"},
                                        {"ru", "CP1251", U"АяЁЁёё"},
                                        {"sr", "CP1251", U"ЂЂЈЋЏЏАшђђјћџџ"},
                                        {"th", "CP874", U"ก๎"},
                                        {"uk", "CP1251", U"АяЄЄІЇєєіїҐґ"},
                                        {"zh_HK", "Big5", U"\u3000】一鿿！～"},
                                        {"zh_TW", "Big5", U"\u3000】一鿿！～"},
                                        {"zh", "GB18030", U"\u3000】一鿿！～"}};

bool isIn(std::u32string_view ranges, char32_t character) {
    // Ranges are read in pairs, so their length must be even; a single character stands twice.
    for (std::size_t i = 0; i < ranges.size(); i += 2)
        if (character >= ranges[i] && character <= ranges[i + 1]) return true;
    return false;
}

bool isSign(char32_t character) { return isIn(U"\u00A0»–…№№€€", character); }

bool isAsciiLetter(char32_t character) { return (character | 0x20) >= 'a' && (character | 0x20) <= 'z'; }
bool isCapital(char32_t character) {
    // ΐ is a small letter amid the Greek capitals.
    return (character >= U'Ά' && character <= U'Ϋ' && character != U'ΐ') || (character >= U'Ѐ' && character <= U'Я');
}

/// Only East Asian letters stand behind those of ASCII, and none before them; no capital stands within a word.
bool mayFollow(char32_t before, char32_t character) {
    constexpr char32_t firstLetter = U'Ͱ', firstWide = 0x3000;
    // Refuses "яa" and "яБ", but not "я Б", since the space comes between.
    if (before >= firstLetter && (isAsciiLetter(character) || isCapital(character))) return false;
    // After an ASCII letter "я", at 0x44F, is refused, while "가", at 0xAC00, passes.
    return !isAsciiLetter(before) || character < firstLetter || character >= firstWide;
}

bool hasOnlyLettersOf(const OwnAlphabet& alphabet, std::string_view bytes) {
    constexpr std::size_t enoughBytes = 2048;
    const std::string text = decodeText(bytes.substr(0, enoughBytes), alphabet.encoding);
    char32_t before = 0;
    for (std::string_view rest = text; !rest.empty();) {
        const char32_t character = takeCharacter(rest);
        if (character >= 0x80 && !isSign(character) && !isIn(alphabet.ranges, character)) return false;
        if (!mayFollow(before, character)) return false;
        // A sign ends the word. Kept as the character before, "–" (0x2013) would count as a letter
        // from 0x370 up and refuse the capital in "я–Б".
        before = isSign(character) ? 0 : character;
    }
    return true;
}

}  // namespace

std::string_view findOwnAlphabet(std::string_view bytes) {
    const auto own = std::ranges::find_if(
        ownAlphabets, [locale = userLocale()](const OwnAlphabet& one) { return locale.starts_with(one.language); });
    // A text of ASCII alone has no such pieces and ends here.
    if (!hasPiecesOf(2, bytes, 0x80)) return {};
    return own != std::end(ownAlphabets) && hasOnlyLettersOf(*own, bytes) ? own->encoding : std::string_view();
}

}  // namespace folioport::common
