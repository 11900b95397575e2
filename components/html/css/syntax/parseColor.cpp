#include "components/html/css/syntax/parseColor.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <numbers>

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

/// Oklab, whose steps look equally large: new sheets name their colours in it.
Channels channelsOfOklab(double lightness, double greenToRed, double blueToYellow, double opacity) {
    lightness = std::clamp(lightness, 0.0, 1.0);
    greenToRed = std::clamp(greenToRed, -1.0, 1.0);
    blueToYellow = std::clamp(blueToYellow, -1.0, 1.0);
    const auto cone = [&](double ofGreenToRed, double ofBlueToYellow) {
        return std::pow(lightness + ofGreenToRed * greenToRed + ofBlueToYellow * blueToYellow, 3);
    };
    const double longWaves = cone(0.3963377774, 0.2158037573);
    const double middleWaves = cone(-0.1055613458, -0.0638541728);
    const double shortWaves = cone(-0.0894841775, -1.2914855480);
    const auto channel = [&](double ofLong, double ofMiddle, double ofShort) {
        const double light = std::max(ofLong * longWaves + ofMiddle * middleWaves + ofShort * shortWaves, 0.0);
        return light <= 0.0031308 ? 12.92 * light : 1.055 * std::pow(light, 1 / 2.4) - 0.055;
    };
    return {channel(4.0767416621, -3.3077115913, 0.2309699292), channel(-1.2684380046, 2.6097574011, -0.3413193965),
            channel(-0.0041960863, -0.7034186147, 1.7076147010), opacity};
}

struct PartOfMix {
    GivenColor color;
    std::optional<double> share;
};

std::optional<PartOfMix> takePartOfMix(std::string_view& css) {
    const std::vector<Token> tokens = takeTokensUpTo(css, ',');
    const std::optional<GivenColor> color = tokens.empty() ? std::nullopt : parseColor(tokens[0]);
    if (!color || color->kind == GivenColor::Kind::ofText) return std::nullopt;
    const bool hasShare = tokens.size() == 2 && tokens[1].is(Token::Kind::number, "%");
    return PartOfMix{*color, hasShare ? std::optional(std::clamp(tokens[1].number / 100, 0.0, 1.0)) : std::nullopt};
}

/// "in srgb, red 20%, white", whatever space it asks for.
std::optional<GivenColor> mixedColor(std::string_view css) {
    takeTokensUpTo(css, ',');
    const std::optional<PartOfMix> one = takePartOfMix(css), other = takePartOfMix(css);
    if (!one || !other) return std::nullopt;
    const double share = one->share ? *one->share : 1 - other->share.value_or(0.5);
    const double ofOne = one->color.kind == GivenColor::Kind::fixed ? share : 0;
    const double ofOther = other->color.kind == GivenColor::Kind::fixed ? 1 - share : 0;
    const double opacity = ofOne + ofOther;
    if (opacity == 0) return GivenColor{GivenColor::Kind::transparent};
    const auto channel = [&](int shift) {
        const Color mask = 0xFF;
        return ((one->color.color >> shift & mask) * ofOne + (other->color.color >> shift & mask) * ofOther) /
               (opacity * fullChannel);
    };
    return overWhite({channel(16), channel(8), channel(0), opacity});
}

std::optional<GivenColor> colorOfFunction(const std::string& name, std::string_view inside) {
    constexpr int mostBrackets = 8;  // which bounds how deep they nest
    if (std::ranges::count(inside, '(') > mostBrackets) return std::nullopt;
    if (name == "color-mix") return mixedColor(inside);
    std::vector<Token> numbers = takeTokensUpTo(inside, ';');
    if (name == "light-dark") return numbers.empty() ? std::nullopt : parseColor(numbers[0]);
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
    const auto strength = [&](std::size_t index) { return share(index, 1) * (numbers[index].text == "%" ? 0.4 : 1); };
    if (name == "oklab") return overWhite(channelsOfOklab(share(0, 1), strength(1), strength(2), opacity));
    if (name == "oklch") {
        const double hue = numbers[2].number * std::numbers::pi / 180;
        return overWhite(
            channelsOfOklab(share(0, 1), strength(1) * std::cos(hue), strength(1) * std::sin(hue), opacity));
    }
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
