#include "platform/text/numbers.h"

#include <algorithm>
#include <limits>

#include "platform/text/utf8.h"

namespace folioport {

std::optional<std::int32_t> leadingNumberIfAny(std::string_view text, int base) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    std::int32_t number = 0;
    const std::errc error = std::from_chars(text.data(), text.data() + text.size(), number, base).ec;
    if (error == std::errc::invalid_argument) return std::nullopt;
    if (error == std::errc::result_out_of_range) {
        using Limits = std::numeric_limits<std::int32_t>;
        return text.starts_with('-') ? Limits::min() : Limits::max();
    }
    return number;
}

double leadingReal(std::string_view text) {
    text = trim(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    double number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return std::isfinite(number) ? number : 0;
}

}  // namespace folioport
