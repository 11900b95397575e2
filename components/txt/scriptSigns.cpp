#include "components/txt/scriptSigns.h"

#include "platform/text/utf8.h"

namespace folioport::txt {

std::string scriptSigns(std::string_view text, Script script) {
    constexpr std::u32string_view plain = U"0123456789+-=()−–", unchanged = U" \u00A0,.";
    constexpr std::u32string_view raised = U"⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁼⁽⁾⁻⁻", lowered = U"₀₁₂₃₄₅₆₇₈₉₊₋₌₍₎₋₋";
    std::string signs;
    bool hasFigure = false;
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        const std::size_t place = plain.find(character);
        if (place == plain.npos && unchanged.find(character) == unchanged.npos) return {};
        appendUtf8(signs, place == plain.npos ? character : (script == Script::raised ? raised : lowered)[place]);
        hasFigure = hasFigure || (character >= '0' && character <= '9');
    }
    return hasFigure ? signs : std::string();
}

}  // namespace folioport::txt
