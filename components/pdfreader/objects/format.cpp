/*
 * Fills patterns with arguments in one pass from left to right. Plain characters are copied; at an
 * opening brace the field is parsed, its argument rendered to a string, and that string padded to
 * the width. The parsing helpers share one view of the pattern and shorten it from the front by
 * what they have taken. A field that can't be parsed, or whose index isn't allowed, ends the work,
 * and what was written before it stays.
 */
#include "components/pdfreader/objects/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>

namespace folioport::pdfreader {
namespace {

// Bounds the blanks and zeros that a single field can ask for.
constexpr std::size_t widestField = 1 << 16;
constexpr std::size_t largestPrecision = 30;

/// What stands between two braces.
struct FormatField {
    std::size_t index = 0;
    bool reversed = false;
    bool zeroFilled = false;
    std::size_t width = 0;
    std::size_t precision = 0;
    bool isUnsigned = false;
    char conversion = 0;
};

bool takeSign(std::string_view& pattern, char sign) {
    if (!pattern.starts_with(sign)) return false;
    pattern.remove_prefix(1);
    return true;
}

// Without a digit nothing is taken. A number too large for the type is taken but gives no value.
std::optional<std::size_t> takeCount(std::string_view& pattern) {
    std::size_t count = 0;
    const auto [end, error] = std::from_chars(pattern.begin(), pattern.end(), count);
    pattern = {end, pattern.end()};
    return error == std::errc() ? std::optional(count) : std::nullopt;
}

/// The pattern stands behind the opening brace.
std::optional<FormatField> takeField(std::string_view& pattern) {
    const auto index = takeCount(pattern);
    if (!index || !takeSign(pattern, ':')) return std::nullopt;
    FormatField field{.index = *index};
    field.reversed = takeSign(pattern, '-');
    // Only looked at, not taken: the zero is also the first digit of the width, so "05" gives zero
    // filling and a width of 5.
    field.zeroFilled = pattern.starts_with('0');
    field.width = std::min(takeCount(pattern).value_or(0), widestField);
    if (takeSign(pattern, '.')) field.precision = std::min(takeCount(pattern).value_or(0), largestPrecision);
    field.isUnsigned = takeSign(pattern, 'u');
    // After "l" or "u" only the integer conversions are left.
    const std::string_view conversions = takeSign(pattern, 'l') || field.isUnsigned ? "dxob" : "dxobfgcstw";
    for (const char conversion : conversions) {
        field.conversion = conversion;
        if (takeSign(pattern, conversion)) return takeSign(pattern, '}') ? std::optional(field) : std::nullopt;
    }
    return std::nullopt;
}

std::int64_t integerIn(const FormatArgument& argument) {
    const auto* integer = std::get_if<std::int64_t>(&argument.value);
    return integer ? *integer : 0;
}

std::string renderInt(std::int64_t value, int radix, const FormatField& field) {
    // Keeps the low 32 bits, so -1 in hexadecimal becomes ffffffff.
    if (field.isUnsigned && value < 0) value = static_cast<std::uint32_t>(value);
    // Room for the longest case, the lowest value in binary: 64 digits and a minus sign.
    char digits[std::numeric_limits<std::uint64_t>::digits + 1];
    std::string text(digits, std::to_chars(digits, std::end(digits), value, radix).ptr);
    // The zeros go behind the sign: -42 in a width of 5 becomes -0042.
    if (field.zeroFilled && text.size() < field.width) text.insert(value < 0 ? 1 : 0, field.width - text.size(), '0');
    return text;
}

std::string renderReal(const FormatArgument& argument, std::size_t precision, bool trimmed) {
    const auto* real = std::get_if<double>(&argument.value);
    const double value = real ? *real : static_cast<double>(integerIn(argument));
    // Rounds half away from zero as a whole number of the last decimal place; the point is put in
    // afterwards. 3.14159 with precision 2 becomes 314, then 3.14.
    double scaled = std::floor(std::abs(value) * std::pow(10.0, precision) + 0.5);
    // Infinity, NaN and a product too large for a double are shown with zero digits; the buffer
    // below holds any finite value.
    if (!std::isfinite(scaled)) scaled = 0;
    char digits[std::numeric_limits<double>::max_exponent10 + 1];
    std::string text(digits, std::to_chars(digits, std::end(digits), scaled, std::chars_format::fixed, 0).ptr);
    // Leaves at least one digit before the point: 0.05 with precision 2 is "5", then "005", then
    // "0.05".
    if (text.size() <= precision) text.insert(0, precision + 1 - text.size(), '0');
    text.insert(text.size() - precision, 1, '.');
    // The point is still there and stops the trimming, so 100 keeps its zeros.
    if (trimmed) text.erase(text.find_last_not_of('0') + 1);
    if (trimmed && text.ends_with('.')) text.pop_back();
    return value < 0 ? '-' + text : text;
}

std::string renderField(const FormatField& field, const FormatArgument& argument) {
    // An argument of another type doesn't fail: a text conversion gives nothing for a number, an
    // integer conversion gives 0 for a text or a real.
    const auto* text = std::get_if<std::string_view>(&argument.value);
    switch (field.conversion) {
        case 'd': return renderInt(integerIn(argument), 10, field);
        case 'x': return renderInt(integerIn(argument), 16, field);
        case 'o': return renderInt(integerIn(argument), 8, field);
        case 'b': return renderInt(integerIn(argument), 2, field);
        case 'f':
        case 'g': return renderReal(argument, field.precision, field.conversion == 'g');
        case 'c': return std::string(1, static_cast<char>(integerIn(argument)));
        case 'w': return std::string(std::clamp<std::int64_t>(integerIn(argument), 0, widestField), ' ');
        default: return std::string(text ? *text : "");
    }
}

void appendField(std::string& text, const FormatField& field, const FormatArgument& argument) {
    const std::string value = renderField(field, argument);
    const std::size_t blanks = field.conversion == 'w' ? 0 : field.width - std::min(field.width, value.size());
    const bool isText = field.conversion == 'c' || field.conversion == 's' || field.conversion == 't';
    // Numbers stand at the right and texts at the left unless reversed: in a width of 5, 42 gets
    // three blanks before it and "ab" three behind it.
    if (isText == field.reversed) {
        text.append(blanks, ' ').append(value);
    } else {
        text.append(value).append(blanks, ' ');
    }
}

}  // namespace

void appendFormatArgs(std::string& text, std::string_view pattern, std::span<const FormatArgument> arguments) {
    std::size_t used = 0;
    while (!pattern.empty()) {
        const char sign = pattern.front();
        pattern.remove_prefix(1);
        if (sign == '}') takeSign(pattern, '}');
        if (sign != '{' || takeSign(pattern, '{')) {
            text += sign;
            continue;
        }
        const auto field = takeField(pattern);
        // An index may repeat an earlier one or be the next new one, but not skip any.
        if (!field || field->index > used || field->index >= arguments.size()) return;
        used = std::max(used, field->index + 1);
        appendField(text, *field, arguments[field->index]);
    }
}

}  // namespace folioport::pdfreader
