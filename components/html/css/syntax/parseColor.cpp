#include "components/html/css/syntax/parseColor.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "platform/text/namedColors.h"

namespace folioport::html {

namespace {

constexpr double fullChannel = 255;

/// Red, green, blue and opacity, from 0 to 1.
using Channels = std::array<double, 4>;

GivenColor overWhite(Channels channels) {
    for (double& channel : channels) channel = std::clamp(channel, 0.0, 1.0);
    const auto [red, green, blue, opacity] = channels;
    if (opacity == 0) return {GivenColor::Kind::transparent};
    Color color = 0;
    for (const double channel : {red, green, blue})
        color = color << 8 | std::lround((channel * opacity + 1 - opacity) * fullChannel);
    return {GivenColor::Kind::fixed, color};
}

std::optional<GivenColor> colorOfName(std::string name) {
    if (name == "transparent") return GivenColor{GivenColor::Kind::transparent};
    if (name == "currentcolor") return GivenColor{GivenColor::Kind::ofText};
    if (name == "windowtext") name = "black";  // as word processors write it
    if (name.ends_with("grey")) name[name.size() - 2] = 'a';
    const NamedColor* named = findNamedColor(name);
    if (!named) return std::nullopt;
    return GivenColor{GivenColor::Kind::fixed, named->redGreenBlue};
}

std::optional<GivenColor> colorOfDigits(std::string_view digits) {
    const std::size_t width = digits.size() <= 4 ? 1 : 2;
    if (digits.size() != 3 * width && digits.size() != 4 * width) return std::nullopt;
    Channels channels{0, 0, 0, 1};
    for (std::size_t index = 0; index * width < digits.size(); ++index) {
        const char* first = digits.data() + index * width;
        unsigned value = 0;
        if (std::from_chars(first, first + width, value, 16).ptr != first + width) return std::nullopt;
        channels[index] = value / (width == 1 ? 0xF : fullChannel);
    }
    return overWhite(channels);
}

Channels channelsOfHue(double degrees, double saturation, double lightness, double opacity) {
    saturation = std::clamp(saturation, 0.0, 1.0);
    lightness = std::clamp(lightness, 0.0, 1.0);
    const double reach = saturation * std::min(lightness, 1 - lightness);
    const auto channel = [&](double firstHour) {
        const double hour = std::fmod(firstHour + std::fmod(degrees, 360) / 30 + 12, 12);
        return lightness - reach * std::clamp(std::min(hour - 3, 9 - hour), -1.0, 1.0);
    };
    return {channel(0), channel(8), channel(4), opacity};
}

std::optional<GivenColor> colorOfFunction(const std::string& name, std::string_view inside) {
    std::vector<Token> numbers = takeTokensUpTo(inside, ';');
    std::erase_if(numbers, [](const Token& token) { return token.isSign(',') || token.isSign('/'); });
    const auto isNumber = [](const Token& token) { return token.kind == Token::Kind::number; };
    if (numbers.size() < 3 || numbers.size() > 4 || !std::ranges::all_of(numbers, isNumber)) return std::nullopt;

    const auto share = [&](std::size_t index, double whole) {
        return numbers[index].number / (numbers[index].text == "%" ? 100 : whole);
    };
    const double opacity = numbers.size() == 4 ? share(3, 1) : 1;
    if (name == "rgb" || name == "rgba")
        return overWhite({share(0, fullChannel), share(1, fullChannel), share(2, fullChannel), opacity});
    if (name == "hsl" || name == "hsla")
        return overWhite(channelsOfHue(numbers[0].number, share(1, 100), share(2, 100), opacity));
    return std::nullopt;
}

}  // namespace

std::optional<GivenColor> parseColor(const Token& token) {
    switch (token.kind) {
        case Token::Kind::word: return colorOfName(lowerCase(token.text));
        case Token::Kind::hash: return colorOfDigits(token.text);
        case Token::Kind::function: return colorOfFunction(lowerCase(token.text), token.inside);
        default: return std::nullopt;
    }
}

}  // namespace folioport::html
