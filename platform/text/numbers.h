#pragma once

#include <charconv>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string_view>

namespace folioport {

/// The number that the whole text is; nothing for any other text, also for a number that doesn't fit. A "+" may lead.
template <class Number>
requires std::integral<Number> || std::floating_point<Number> std::optional<Number> parseNumber(std::string_view text) {
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    if constexpr (std::floating_point<Number>) {
        if (!std::isfinite(number)) return std::nullopt;  // "inf" and "nan" are numbers for from_chars
    }
    return number;
}

/// The number that the text begins with, after white space; the nearest limit when it is too large.
std::optional<std::int32_t> leadingNumberIfAny(std::string_view text, int base = 10);
/// The same, and 0 without one.
inline std::int32_t leadingNumber(std::string_view text) { return leadingNumberIfAny(text).value_or(0); }

/// The same for a number with a fraction or an exponent; 0 also when it is too large.
double leadingReal(std::string_view text);

}  // namespace folioport
