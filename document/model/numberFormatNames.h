#pragma once

#include <algorithm>
#include <array>
#include <string_view>

#include "document/model/Number.h"
#include "platform/text/NumberFormat.h"

namespace folioport::document {

struct NumberFormatName {
    NumberFormat format;
    std::string_view name;
};

/// The names of w:numFmt.
inline constexpr auto numberFormatNames = std::to_array<NumberFormatName>({
    {NumberFormat::Decimal, "decimal"},
    {NumberFormat::UpperRoman, "upperRoman"},
    {NumberFormat::LowerRoman, "lowerRoman"},
    {NumberFormat::UpperLetter, "upperLetter"},
    {NumberFormat::LowerLetter, "lowerLetter"},
    {NumberFormat::Ordinal, "ordinal"},
    {NumberFormat::CardinalText, "cardinalText"},
    {NumberFormat::OrdinalText, "ordinalText"},
    {NumberFormat::Hex, "hex"},
    {NumberFormat::Chicago, "chicago"},
    {NumberFormat::IdeographDigital, "ideographDigital"},
    {NumberFormat::JapaneseCounting, "japaneseCounting"},
    {NumberFormat::Aiueo, "aiueo"},
    {NumberFormat::Iroha, "iroha"},
    {NumberFormat::DecimalFullWidth, "decimalFullWidth"},
    {NumberFormat::DecimalHalfWidth, "decimalHalfWidth"},
    {NumberFormat::JapaneseLegal, "japaneseLegal"},
    {NumberFormat::JapaneseDigitalTenThousand, "japaneseDigitalTenThousand"},
    {NumberFormat::DecimalEnclosedCircle, "decimalEnclosedCircle"},
    {NumberFormat::DecimalFullWidth2, "decimalFullWidth2"},
    {NumberFormat::AiueoFullWidth, "aiueoFullWidth"},
    {NumberFormat::IrohaFullWidth, "irohaFullWidth"},
    {NumberFormat::DecimalZero, "decimalZero"},
    {NumberFormat::Bullet, "bullet"},
    {NumberFormat::Ganada, "ganada"},
    {NumberFormat::Chosung, "chosung"},
    {NumberFormat::DecimalEnclosedFullstop, "decimalEnclosedFullstop"},
    {NumberFormat::DecimalEnclosedParen, "decimalEnclosedParen"},
    {NumberFormat::DecimalEnclosedCircleChinese, "decimalEnclosedCircleChinese"},
    {NumberFormat::IdeographEnclosedCircle, "ideographEnclosedCircle"},
    {NumberFormat::IdeographTraditional, "ideographTraditional"},
    {NumberFormat::IdeographZodiac, "ideographZodiac"},
    {NumberFormat::IdeographZodiacTraditional, "ideographZodiacTraditional"},
    {NumberFormat::TaiwaneseCounting, "taiwaneseCounting"},
    {NumberFormat::IdeographLegalTraditional, "ideographLegalTraditional"},
    {NumberFormat::TaiwaneseCountingThousand, "taiwaneseCountingThousand"},
    {NumberFormat::TaiwaneseDigital, "taiwaneseDigital"},
    {NumberFormat::ChineseCounting, "chineseCounting"},
    {NumberFormat::ChineseLegalSimplified, "chineseLegalSimplified"},
    {NumberFormat::ChineseCountingThousand, "chineseCountingThousand"},
    {NumberFormat::ChineseCounting2, "chineseCounting"},
    {NumberFormat::KoreanDigital, "koreanDigital"},
    {NumberFormat::KoreanCounting, "koreanCounting"},
    {NumberFormat::KoreanLegal, "koreanLegal"},
    {NumberFormat::KoreanDigital2, "koreanDigital2"},
    {NumberFormat::Hebrew1, "hebrew1"},
    {NumberFormat::ArabicAlpha, "arabicAlpha"},
    {NumberFormat::Hebrew2, "hebrew2"},
    {NumberFormat::ArabicAbjad, "arabicAbjad"},
    {NumberFormat::HindiVowels, "hindiVowels"},
    {NumberFormat::HindiConsonants, "hindiConsonants"},
    {NumberFormat::HindiNumbers, "hindiNumbers"},
    {NumberFormat::HindiCounting, "hindiCounting"},
    {NumberFormat::ThaiLetters, "thaiLetters"},
    {NumberFormat::ThaiNumbers, "thaiNumbers"},
    {NumberFormat::ThaiCounting, "thaiCounting"},
    {NumberFormat::VietnameseCounting, "vietnameseCounting"},
    {NumberFormat::NumberInDash, "numberInDash"},
    {NumberFormat::RussianLower, "russianLower"},
    {NumberFormat::RussianUpper, "russianUpper"},
    {NumberFormat{70}, "chicago"},
    {NumberFormat::None, "none"},
});

/// Decimal for a name that isn't known.
constexpr NumberFormat GetFormat(std::string_view name) {
    const auto found = std::ranges::find(numberFormatNames, name, &NumberFormatName::name);
    return found == numberFormatNames.end() ? NumberFormat::Decimal : found->format;
}

/// "decimal" for a code that isn't known, or isn't set.
constexpr std::string_view GetFormatName(Number format) {
    for (const NumberFormatName& entry : numberFormatNames)
        if (format == Number(entry.format)) return entry.name;
    return "decimal";
}

}  // namespace folioport::document
