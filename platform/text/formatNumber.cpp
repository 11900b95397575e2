#include "platform/text/formatNumber.h"

#include <array>
#include <string_view>

#include "platform/text/hexadecimal.h"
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
    {NumberFormat::IdeographTraditional, U"甲乙丙丁戊己庚辛壬癸"},
    {NumberFormat::IdeographZodiac, U"子丑寅卯辰巳午未申酉戌亥"},
});

// Signs for the digits 0 to 9.
constexpr auto digitSets = std::to_array<Alphabet>({
    {NumberFormat::DecimalFullWidth, U"０１２３４５６７８９"},
    {NumberFormat::DecimalFullWidth2, U"０１２３４５６７８９"},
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

std::string upperRoman(std::int64_t number) {
    struct Part {
        int value;
        std::string_view sign;
    };
    constexpr auto parts = std::to_array<Part>({{1000, "M"},
                                                {900, "CM"},
                                                {500, "D"},
                                                {400, "CD"},
                                                {100, "C"},
                                                {90, "XC"},
                                                {50, "L"},
                                                {40, "XL"},
                                                {10, "X"},
                                                {9, "IX"},
                                                {5, "V"},
                                                {4, "IV"},
                                                {1, "I"}});
    std::string text;
    for (const Part& part : parts)
        for (; number >= part.value; number -= part.value) text += part.sign;
    return text;
}

// 1 to 9999 as it is counted: 125 is 百二十五 in Japanese and 一百二十五 in Chinese, which also says 〇 for digits
// between.
std::string counted(std::int64_t number, bool chinese) {
    constexpr std::u32string_view digits = U"〇一二三四五六七八九";
    constexpr std::u32string_view units = U" 十百千";
    std::string text;
    bool skipped = false;
    std::int64_t unit = 1000;
    for (std::size_t place = 3; place < units.size(); --place, unit /= 10) {
        const std::int64_t digit = number / unit % 10;
        if (digit == 0) {
            skipped = true;
            continue;
        }
        if (chinese && skipped && !text.empty()) appendUtf8(text, digits[0]);
        skipped = false;
        if (digit > 1 || place == 0 || (chinese && number >= 20)) appendUtf8(text, digits[digit]);
        if (place > 0) appendUtf8(text, units[place]);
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
    if (const std::u32string_view digits = signsOf(digitSets, format); !digits.empty() && number >= 0) {
        std::string text;
        for (char digit : decimal) appendUtf8(text, digits[digit - '0']);
        return text;
    }
    if (number < 0) return decimal;
    switch (format) {
        case NumberFormat::DecimalZero: return number < 10 ? "0" + decimal : decimal;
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
    switch (format) {
        case NumberFormat::UpperRoman:
        case NumberFormat::LowerRoman: {
            if (number >= 10000) return decimal;
            std::string text = upperRoman(number);
            if (format == NumberFormat::LowerRoman)
                for (char& sign : text) sign = static_cast<char>(sign - 'A' + 'a');
            return text;
        }
        case NumberFormat::Hex: return hexadecimal(number, 1, Letters::upperCase);
        case NumberFormat::JapaneseCounting:
        case NumberFormat::TaiwaneseCounting:
        case NumberFormat::TaiwaneseCountingThousand:
        case NumberFormat::ChineseCounting:
        case NumberFormat::ChineseCountingThousand:
        case NumberFormat::ChineseCounting2:
            return number < 10000 ? counted(number, format != NumberFormat::JapaneseCounting) : decimal;
        default: return decimal;
    }
}

}  // namespace folioport
