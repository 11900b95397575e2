#include "document/docxreader/properties/RunFormat.h"

#include <algorithm>
#include <array>

#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

enum class Script { Any, Latin, EastAsian, Complex, Sign };

struct Range {
    char32_t first;
    char32_t last;
    Script script;
};
constexpr auto ranges = std::to_array<Range>({
    {0xA7, 0xA8, Script::Sign},  // those that Latin and East Asian text share
    {0xB0, 0xB1, Script::Sign},
    {0xB7, 0xB7, Script::Sign},
    {0xD7, 0xD7, Script::Sign},
    {0xF7, 0xF7, Script::Sign},
    {0x0590, 0x109F, Script::Complex},    // Hebrew, Arabic, the scripts of India, Thai, Lao, Tibetan, Myanmar
    {0x1100, 0x11FF, Script::EastAsian},  // Hangul
    {0x1780, 0x18AF, Script::Complex},    // Khmer, Mongolian
    {0x2010, 0x2BFF, Script::Sign},
    {0x2E80, 0xA4CF, Script::EastAsian},  // radicals, Kana, Bopomofo, ideographs, Yi
    {0xA960, 0xA97F, Script::EastAsian},
    {0xAC00, 0xD7FF, Script::EastAsian},
    {0xF900, 0xFAFF, Script::EastAsian},
    {0xFB1D, 0xFDFF, Script::Complex},
    {0xFE30, 0xFE4F, Script::EastAsian},
    {0xFE70, 0xFEFE, Script::Complex},
    {0xFF00, 0xFFEF, Script::EastAsian},
    {0x20000, 0x3FFFF, Script::EastAsian},
});

Script scriptOf(char32_t character) {
    if (character == ' ' || character == 0xA0 || character == 0x200E || character == 0x200F) return Script::Any;
    const auto range = std::ranges::lower_bound(ranges, character, {}, &Range::last);
    return range != ranges.end() && range->first <= character ? range->script : Script::Latin;
}

bool beginsEastAsian(std::string_view text) {
    Script script = Script::Sign;
    while (!text.empty() && script == Script::Sign) script = scriptOf(takeCharacter(text));
    return script == Script::EastAsian;
}

void clearExtraFields(RtfCharProperty& property) {
    property.EastAsianFont = {};
    property.EastAsianSigns = {};
    property.ComplexFont = {};
    property.ComplexFontSize = {};
    property.ComplexBold = {};
    property.ComplexItalic = {};
    property.OtherLanguage = {};
}

void override(Number& field, Number other) {
    if (other.has_value()) field = other;
}

}  // namespace

RunFormat::RunFormat(const Shared<RtfCharProperty>& property) : hasEastAsianSigns_(property->EastAsianSigns.isOn()) {
    RtfCharProperty latin = *property;
    clearExtraFields(latin);
    RtfCharProperty eastAsian = latin;
    override(eastAsian.Font, property->EastAsianFont);
    RtfCharProperty complex = latin;
    override(complex.Font, property->ComplexFont);
    override(complex.FontSize, property->ComplexFontSize);
    override(complex.Bold, property->ComplexBold);
    override(complex.Italic, property->ComplexItalic);

    if (property->RightToLeft.isOn() || property->ComplexScript.isOn()) {
        complex.Bold = property->ComplexBold;
        complex.Italic = property->ComplexItalic;
        latin_ = *property == complex ? property : Shared<RtfCharProperty>(std::move(complex));
        return;
    }
    latin_ = *property == latin ? property : Shared<RtfCharProperty>(std::move(latin));
    eastAsian_ = *latin_ == eastAsian ? latin_ : Shared<RtfCharProperty>(std::move(eastAsian));
    complex_ = *latin_ == complex ? latin_ : Shared<RtfCharProperty>(std::move(complex));
    isMixed_ = eastAsian_.identity() != latin_.identity() || complex_.identity() != latin_.identity();
}

std::size_t RunFormat::next(std::string_view text, const Shared<RtfCharProperty>*& property) const {
    if (!isMixed_ || asciiLength(text) == text.size()) return text.size();
    Script script = Script::Any, last = Script::Any;
    bool isInSigns = false;
    std::string_view rest = text;
    while (!rest.empty()) {
        std::string_view behind = rest;
        Script next = scriptOf(takeCharacter(behind));
        const bool isSign = next == Script::Sign;
        if (isSign && isInSigns) {
            next = last;
        } else if (isSign) {  // those of "It’s" stay Latin in any run
            const bool isEastAsian = hasEastAsianSigns_ && (last == Script::EastAsian || beginsEastAsian(behind));
            next = isEastAsian ? Script::EastAsian : Script::Latin;
        }
        if (next != Script::Any) {
            if (script != Script::Any && next != script) break;
            script = next;
        }
        isInSigns = isSign;
        last = next;
        rest = behind;
    }
    if (script == Script::EastAsian) property = &eastAsian_;
    if (script == Script::Complex) property = &complex_;
    return text.size() - rest.size();
}

}  // namespace folioport::document
