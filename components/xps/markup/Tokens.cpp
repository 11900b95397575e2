/*
 * Cuts numbers, points and letters off the front of a view, which must not outlive its text. Runs
 * of commas and blanks count as one separator, so "1,,2" reads like "1 2".
 */
#include "components/xps/markup/Tokens.h"

#include <cctype>
#include <charconv>

namespace folioport::xps {

void Tokens::skipSeparators() {
    // As a signed char, a byte above 0x7F would be negative and pass for a blank.
    while (!rest_.empty() && (rest_.front() == ',' || static_cast<unsigned char>(rest_.front()) <= ' '))
        rest_.remove_prefix(1);
}

std::optional<double> Tokens::number() {
    skipSeparators();
    double number = 0;
    // from_chars accepts no leading plus, but does accept "inf" and "nan", which the check for
    // finite numbers turns down.
    const auto [end, error] =
        std::from_chars(rest_.data() + rest_.starts_with('+'), rest_.data() + rest_.size(), number);
    if (error != std::errc() || !std::isfinite(number)) return std::nullopt;
    rest_.remove_prefix(end - rest_.data());
    return number;
}

std::optional<Point> Tokens::point() {
    const std::string_view before = rest_;
    const auto x = number(), y = number();
    // When only x was there, it has to be put back.
    if (x && y) return Point{*x, *y};
    rest_ = before;
    return std::nullopt;
}

std::optional<char> Tokens::letter() {
    skipSeparators();
    if (rest_.empty() || !std::isalpha(static_cast<unsigned char>(rest_.front()))) return std::nullopt;
    const char letter = rest_.front();
    rest_.remove_prefix(1);
    return letter;
}

}  // namespace folioport::xps
