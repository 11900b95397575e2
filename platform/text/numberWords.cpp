#include "platform/text/numberWords.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace folioport {
namespace {

/// How a language says the numbers up to 99. Lists are divided by commas.
struct Language {
    NumberFormat format;
    std::string_view toNineteen;
    std::string_view tens;       // from 20 on
    std::string_view gap;        // behind them
    std::string_view one, five;  // behind them
};

constexpr Language languages[] = {
    {NumberFormat::CardinalText,
     "One,Two,Three,Four,Five,Six,Seven,Eight,Nine,Ten,Eleven,Twelve,Thirteen,Fourteen,Fifteen,Sixteen,Seventeen,"
     "Eighteen,Nineteen",
     "Twenty,Thirty,Forty,Fifty,Sixty,Seventy,Eighty,Ninety", "-", "One", "Five"},
    {NumberFormat::ThaiCounting, "หนึ่ง,สอง,สาม,สี่,ห้า,หก,เจ็ด,แปด,เก้า,สิบ,สิบเอ็ด,สิบสอง,สิบสาม,สิบสี่,สิบห้า,สิบหก,สิบเจ็ด,สิบแปด,สิบเก้า",
     "ยี่สิบ,สามสิบ,สี่สิบ,ห้าสิบ,หกสิบ,เจ็ดสิบ,แปดสิบ,เก้าสิบ", "", "เอ็ด", "ห้า"},
    {NumberFormat::VietnameseCounting,
     "một,hai,ba,bốn,năm,sáu,bảy,tám,chín,mười,mười một,mười hai,mười ba,mười bốn,mười lăm,mười sáu,mười bảy,"
     "mười tám,mười chín",
     "hai mươi,ba mươi,bốn mươi,năm mươi,sáu mươi,bảy mươi,tám mươi,chín mươi", " ", "mốt", "lăm"},
    {NumberFormat::KoreanLegal,
     "하나,둘,셋,넷,다섯,여섯,일곱,여덟,아홉,열,열하나,열둘,열셋,열넷,열다섯,열여섯,열일곱,열여덟,열아홉",
     "스물,서른,마흔,쉰,예순,일흔,여든,아흔", "", "하나", "다섯"},
};

constexpr std::string_view hindi =
    "एक,दो,तीन,चार,पाँच,छह,सात,आठ,नौ,दस,ग्यारह,बारह,तेरह,चौदह,पन्द्रह,सोलह,सत्रह,अठारह,उन्नीस,बीस,इक्कीस,बाईस,तेईस,चौबीस,"
    "पच्चीस,छब्बीस,सत्ताईस,अट्ठाईस,उनतीस,तीस,इकतीस,बत्तीस,तैंतीस,चौंतीस,पैंतीस,छत्तीस,सैंतीस,अड़तीस,उनतालीस,चालीस,इकतालीस,बयालीस,"
    "तैंतालीस,चौवालीस,पैंतालीस,छियालीस,सैंतालीस,अड़तालीस,उनचास,पचास,इक्यावन,बावन,तिरेपन,चौवन,पचपन,छप्पन,सत्तावन,अट्ठावन,उनसठ,"
    "साठ,इकसठ,बासठ,तिरेसठ,चौंसठ,पैंसठ,छियासठ,सड़सठ,अड़सठ,उनहत्तर,सत्तर,इकहत्तर,बहत्तर,तिहत्तर,चौहत्तर,पचहत्तर,छिहत्तर,सतहत्तर,"
    "अठहत्तर,उनासी,अस्सी,इक्यासी,बयासी,तिरासी,चौरासी,पचासी,छियासी,सत्तासी,अट्ठासी,नवासी,नब्बे,इक्यानबे,बानबे,तिरानबे,चौरानबे,"
    "पंचानबे,छियानबे,सत्तानबे,अट्ठानबे,निन्यानबे";

std::string_view wordOf(std::string_view list, std::int64_t number) {
    while (--number > 0) list.remove_prefix(std::min(list.find(',') + 1, list.size()));
    return list.substr(0, list.find(','));
}

std::string upTo99(std::int64_t number, const Language& language) {
    if (number < 20) return std::string(wordOf(language.toNineteen, number));
    std::string text(wordOf(language.tens, number / 10 - 1));
    const std::int64_t rest = number % 10;
    if (rest == 0) return text;
    return text.append(language.gap)
        .append(rest == 1   ? language.one
                : rest == 5 ? language.five
                            : wordOf(language.toNineteen, rest));
}

std::string inEnglish(std::int64_t number) {
    std::string text;
    const auto take = [&](std::int64_t unit, std::string_view name) {
        if (number < unit) return;
        text.append(wordOf(languages[0].toNineteen, number / unit)).append(name);
        number %= unit;
        if (number > 0) text += ' ';
    };
    take(1000, " Thousand");
    take(100, " Hundred");
    return number > 0 ? text + upTo99(number, languages[0]) : text;
}

std::string ordinalOf(std::string cardinal) {
    constexpr std::pair<std::string_view, std::string_view> endings[] = {
        {"One", "First"},    {"Two", "Second"}, {"Three", "Third"},    {"Five", "Fifth"},
        {"Eight", "Eighth"}, {"Nine", "Ninth"}, {"Twelve", "Twelfth"}, {"y", "ieth"}};
    for (const auto& [ending, ordinal] : endings)
        if (cardinal.ends_with(ending))
            return cardinal.replace(cardinal.size() - ending.size(), ending.size(), ordinal);
    return cardinal + "th";
}

}  // namespace

std::string numberInWords(std::int64_t number, NumberFormat format) {
    if (number < 1 || number > 9999) return {};
    if (format == NumberFormat::CardinalText) return inEnglish(number);
    if (format == NumberFormat::OrdinalText) return ordinalOf(inEnglish(number));
    if (number > 99) return {};
    if (format == NumberFormat::HindiCounting) return std::string(wordOf(hindi, number));
    const auto language = std::ranges::find(languages, format, &Language::format);
    return language == std::end(languages) ? std::string() : upTo99(number, *language);
}

}  // namespace folioport
