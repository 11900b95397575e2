#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

// Texts from patterns like "{0:.2f} {1:-5d}", the same in every locale. Between the braces stand the argument's index,
// a colon, "-" for the other justification, a width (with a leading 0: filled with zeros), "." and a precision, and one
// of: d, x, o, b (also after "u", "l" or "ul"); f; g (f without zeros at the end); c; s or t (a text); w (that many
// blanks). "{{" and "}}" are braces. Indexes first appear in their order. The text ends where the pattern is wrong.

namespace folioport::pdfreader {

struct FormatArgument {
    FormatArgument(std::integral auto number) : value(static_cast<std::int64_t>(number)) {}
    FormatArgument(std::floating_point auto number) : value(static_cast<double>(number)) {}
    FormatArgument(const std::convertible_to<std::string_view> auto& text) : value(std::string_view(text)) {}

    std::variant<std::int64_t, double, std::string_view> value;
};

void appendFormatArgs(std::string& text, std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... Arguments>
std::string& appendFormat(std::string& text, std::string_view pattern, const Arguments&... arguments) {
    appendFormatArgs(text, pattern, std::array<FormatArgument, sizeof...(Arguments)>{FormatArgument(arguments)...});
    return text;
}

template <class... Arguments>
std::string format(std::string_view pattern, const Arguments&... arguments) {
    std::string text;
    appendFormat(text, pattern, arguments...);
    return text;
}

}  // namespace folioport::pdfreader
