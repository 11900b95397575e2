#include "platform/text/formatNumber.h"

#include <algorithm>
#include <array>
#include <span>
#include <string_view>

#include "platform/text/hexadecimal.h"
#include "platform/text/numberWords.h"
#include "platform/text/utf8.h"

namespace folioport {
namespace {

// Signs that stand for 1, 2, 3 … and begin again, doubled, when they are used up.
struct Alphabet {
    NumberFormat format;
    std::u32string_view signs;
};

constexpr auto alphabets = std::to_array<Alphabet>({
    {NumberFormat::UpperLetter, U"ABCDEFGHIJKLMNOPQRSTUVWXYZ"},
    {NumberFormat::LowerLetter, U"abcdefghijklmnopqrstuvwxyz"},
    {NumberFormat::Chicago, U"*†‡§"},
    {NumberFormat::RussianLower, U"абвгдежзиклмнопрстуфхцчшщыэюя"},
    {NumberFormat::RussianUpper, U"АБВГДЕЖЗИКЛМНОПРСТУФХЦЧШЩЫЭЮЯ"},
    {NumberFormat::Hebrew2, U"אבגדהוזחטיכלמנסעפצקרשת"},
    {NumberFormat::ArabicAlpha, U"أبتثجحخدذرزسشصضطظعغفقكلمنهوي"},
    {NumberFormat::ArabicAbjad, U"أبجدهوزحطيكلمنسعفصقرشتثخذضظغ"},
    {NumberFormat::HindiVowels, U"कखगघङचछजझञटठडढणतथदधनपफबभमयरलवशषसह"},  // the format exchanges the names of these two
    {NumberFormat::ThaiLetters, U"กขคงจฉชซฌญฎฏฐฑฒณดตถทธนบปผฝพฟภมยรลวศษสหฬอฮ"},
    {NumberFormat::Ganada, U"가나다라마바사아자차카타파하"},
    {NumberFormat::Chosung, U"ㄱㄴㄷㄹㅁㅂㅅㅇㅈㅊㅋㅌㅍㅎ"},
    {NumberFormat::Aiueo,
     U"アイウエオカキクケコサシスセソタチツテトナニヌネノハヒフヘホマミムメモヤユヨラリルレロワヲン"},
    {NumberFormat::AiueoFullWidth,
     U"アイウエオカキクケコサシスセソタチツテトナニヌネノハヒフヘホマミムメモヤユヨラリルレロワヲン"},
    {NumberFormat::Iroha,
     U"イロハニホヘトチリヌルヲワカヨタレソツネナラムウヰノオクヤマケフコエテアサキユメミシヱヒモセスン"},
    {NumberFormat::IrohaFullWidth,
     U"イロハニホヘトチリヌルヲワカヨタレソツネナラムウヰノオクヤマケフコエテアサキユメミシヱヒモセスン"},
});

// Signs that stand for single numbers; beyond them the decimal number is shown.
constexpr auto enclosures = std::to_array<Alphabet>({
    {NumberFormat::DecimalEnclosedCircle, U"①②③④⑤⑥⑦⑧⑨⑩⑪⑫⑬⑭⑮⑯⑰⑱⑲⑳"},
    {NumberFormat::DecimalEnclosedCircleChinese, U"①②③④⑤⑥⑦⑧⑨⑩⑪⑫⑬⑭⑮⑯⑰⑱⑲⑳"},
    {NumberFormat::DecimalEnclosedFullstop, U"⒈⒉⒊⒋⒌⒍⒎⒏⒐⒑⒒⒓⒔⒕⒖⒗⒘⒙⒚⒛"},
    {NumberFormat::DecimalEnclosedParen, U"⑴⑵⑶⑷⑸⑹⑺⑻⑼⑽⑾⑿⒀⒁⒂⒃⒄⒅⒆⒇"},
    {NumberFormat::IdeographEnclosedCircle, U"㊀㊁㊂㊃㊄㊅㊆㊇㊈㊉"},
    {NumberFormat::HindiConsonants, U"अआइईउऊऋऌऍऎएऐऑऒओऔ"},
    {NumberFormat::IdeographTraditional, U"甲乙丙丁戊己庚辛壬癸"},
    {NumberFormat::IdeographZodiac, U"子丑寅卯辰巳午未申酉戌亥"},
});

// Signs for the digits 0 to 9.
constexpr auto digitSets = std::to_array<Alphabet>({
    {NumberFormat::DecimalFullWidth, U"０１２３４５６７８９"},
    {NumberFormat::DecimalFullWidth2, U"０１２３４５６７８９"},
    {NumberFormat::JapaneseDigitalTenThousand, U"〇一二三四五六七八九"},
    {NumberFormat::IdeographDigital, U"〇一二三四五六七八九"},
    {NumberFormat::TaiwaneseDigital, U"○一二三四五六七八九"},
    {NumberFormat::KoreanDigital, U"영일이삼사오육칠팔구"},
    {NumberFormat::KoreanDigital2, U"零一二三四五六七八九"},
    {NumberFormat::HindiNumbers, U"०१२३४५६७८९"},
    {NumberFormat::ThaiNumbers, U"๐๑๒๓๔๕๖๗๘๙"},
});

std::u32string_view signsOf(const auto& sets, NumberFormat format) {
    for (const Alphabet& set : sets)
        if (format == set.format) return set.signs;
    return {};
}

/// A sign and what it adds to a number. The largest that fits comes next.
struct Addend {
    int value;
    std::string_view sign;
};

constexpr Addend roman[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
                            {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};

// 10 and 5 or 6 would begin like the name of God.
constexpr Addend hebrew[] = {{400, "ת"}, {300, "ש"}, {200, "ר"}, {100, "ק"}, {90, "צ"}, {80, "פ"},  {70, "ע"},
                             {60, "ס"},  {50, "נ"},  {40, "מ"},  {30, "ל"},  {20, "כ"}, {19, "יט"}, {18, "יח"},
                             {17, "יז"}, {16, "טז"}, {15, "טו"}, {10, "י"},  {9, "ט"},  {8, "ח"},   {7, "ז"},
                             {6, "ו"},   {5, "ה"},   {4, "ד"},   {3, "ג"},   {2, "ב"},  {1, "א"}};

std::string addedUp(std::int64_t number, std::span<const Addend> addends) {
    std::string text;
    for (const Addend& addend : addends)
        for (; number >= addend.value; number -= addend.value) text += addend.sign;
    return text;
}

/// Numbers up to 9999 as they are counted, with a sign for each unit: 125 is 百二十五 in Japanese and 一百二十五 in
/// Chinese.
struct Counting {
    enum class One { unsaid, unsaidInTeens, said };

    NumberFormat format;
    std::u32string_view digits;  // the first stands for those between that are 0; a blank for none
    std::u32string_view units;
    One one;  // before a unit
};

constexpr std::u32string_view chinese = U"〇一二三四五六七八九", units = U" 十百千", legalUnits = U" 拾佰仟";
constexpr auto countings = std::to_array<Counting>({
    {NumberFormat::JapaneseCounting, U" 一二三四五六七八九", units, Counting::One::unsaid},
    {NumberFormat::JapaneseLegal, U" 壱弐参四伍六七八九", U" 拾百阡", Counting::One::said},
    {NumberFormat::KoreanCounting, U" 일이삼사오육칠팔구", U" 십백천", Counting::One::unsaid},
    {NumberFormat::TaiwaneseCounting, chinese, units, Counting::One::unsaidInTeens},
    {NumberFormat::TaiwaneseCountingThousand, chinese, units, Counting::One::unsaidInTeens},
    {NumberFormat::ChineseCounting, chinese, units, Counting::One::unsaidInTeens},
    {NumberFormat::ChineseCountingThousand, chinese, units, Counting::One::unsaidInTeens},
    {NumberFormat::ChineseCounting2, chinese, units, Counting::One::unsaidInTeens},
    {NumberFormat::ChineseLegalSimplified, U"零壹贰叁肆伍陆柒捌玖", legalUnits, Counting::One::said},
    {NumberFormat::IdeographLegalTraditional, U"零壹貳參肆伍陸柒捌玖", legalUnits, Counting::One::said},
});

std::string counted(std::int64_t number, const Counting& counting) {
    const auto& [format, digits, units, one] = counting;
    const bool saysOne = one == Counting::One::said || (one == Counting::One::unsaidInTeens && number >= 20);
    std::string text;
    bool skipped = false;
    std::int64_t unit = 1000;
    for (std::size_t place = 3; place < units.size(); --place, unit /= 10) {
        const std::int64_t digit = number / unit % 10;
        if (digit == 0) {
            skipped = true;
            continue;
        }
        if (skipped && digits[0] != U' ' && !text.empty()) appendUtf8(text, digits[0]);
        skipped = false;
        if (digit > 1 || place == 0 || saysOne) appendUtf8(text, digits[digit]);
        if (place > 0) appendUtf8(text, units[place]);
    }
    return text;
}

// The cycle of sixty years.
std::string stemAndBranch(std::int64_t number) {
    std::string text;
    for (const NumberFormat part : {NumberFormat::IdeographTraditional, NumberFormat::IdeographZodiac}) {
        const std::u32string_view signs = signsOf(enclosures, part);
        appendUtf8(text, signs[(number - 1) % signs.size()]);
    }
    return text;
}

std::string_view ordinalEnding(std::int64_t number) {
    if (number / 10 % 10 == 1) return "th";
    switch (number % 10) {
        case 1: return "st";
        case 2: return "nd";
        case 3: return "rd";
        default: return "th";
    }
}

}  // namespace

std::string formatNumber(std::int64_t number, NumberFormat format) {
    if (format == NumberFormat::Bullet || format == NumberFormat::None) return {};
    std::string decimal = std::to_string(number);
    if (format == NumberFormat::Decimal) return decimal;
    if (const std::u32string_view digits = signsOf(digitSets, format); !digits.empty() && number >= 0) {
        std::string text;
        for (char digit : decimal) appendUtf8(text, digits[digit - '0']);
        return text;
    }
    if (number < 0) return decimal;
    switch (format) {
        case NumberFormat::DecimalZero: return number < 10 ? "0" + decimal : decimal;
        case NumberFormat::Hex: return hexadecimal(number, 1, Letters::upperCase);
        case NumberFormat::Ordinal: return decimal.append(ordinalEnding(number));
        case NumberFormat::NumberInDash: return "- " + decimal + " -";
        default: break;
    }
    if (number == 0) return decimal;  // the others begin with 1

    if (const std::u32string_view signs = signsOf(alphabets, format); !signs.empty()) {
        constexpr std::int64_t mostRepeats = 30;
        const std::int64_t repeats = (number - 1) / std::ssize(signs) + 1;
        if (repeats > mostRepeats) return decimal;
        std::string text;
        for (std::int64_t i = 0; i < repeats; ++i) appendUtf8(text, signs[(number - 1) % std::ssize(signs)]);
        return text;
    }
    if (const std::u32string_view signs = signsOf(enclosures, format); !signs.empty()) {
        if (number > std::ssize(signs)) return decimal;
        std::string text;
        appendUtf8(text, signs[number - 1]);
        return text;
    }
    if (std::string words = numberInWords(number, format); !words.empty()) return words;
    if (number >= 10000) return decimal;
    switch (format) {
        case NumberFormat::UpperRoman: return addedUp(number, roman);
        case NumberFormat::LowerRoman: return lowerCase(addedUp(number, roman));
        case NumberFormat::Hebrew1: return number < 1000 ? addedUp(number, hebrew) : decimal;
        case NumberFormat::IdeographZodiacTraditional: return number <= 60 ? stemAndBranch(number) : decimal;
        default: break;
    }
    const auto counting = std::ranges::find(countings, format, &Counting::format);
    return counting == countings.end() ? decimal : counted(number, *counting);
}

}  // namespace folioport
