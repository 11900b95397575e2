/*
 * Turns the colour notations of the markup into sRGB channels, mixes colours and packs them into
 * integers. Color::read() picks a reader by the prefix of the trimmed text, and a reader answers
 * nothing when the text holds too few numbers. The numbers of "sc#" and "ContextColor" are clamped
 * to 0 to 1 as they are read, so the arithmetic after that needs no checks of its own.
 */
#include "components/xps/markup/Color.h"

#include <charconv>
#include <span>

#include "components/xps/markup/values.h"
#include "platform/text/utf8.h"

namespace folioport::xps {
namespace {

constexpr double largestByte = 255;

std::optional<Color> hexadecimalColor(std::string_view digits) {
    std::uint32_t value = 0;
    const char* const end = digits.data() + digits.size();
    // Eight hexadecimal digits fit into 32 bits, so the value can't overflow. Comparing the ends
    // turns down "12G456", where from_chars stops after two digits.
    if ((digits.size() != 6 && digits.size() != 8) || std::from_chars(digits.data(), end, value, 16).ptr != end)
        return std::nullopt;
    const auto channel = [&](int shift) { return (value >> shift & 0xFF) / largestByte; };
    // "80FF0000" gives an alpha of 128 / 255, or about 0.5, and pure red.
    return Color{channel(16), channel(8), channel(0), digits.size() == 8 ? channel(24) : 1};
}

std::vector<double> channelsIn(std::string_view text) {
    std::vector<double> channels = numbersIn(text);
    for (double& channel : channels) channel = std::clamp(channel, 0.0, 1.0);
    return channels;
}

double srgbOf(double linear) {
    return linear <= 0.0031308 ? 12.92 * linear : 1.055 * std::pow(linear, 1 / 2.4) - 0.055;
}

std::optional<Color> linearColor(std::string_view text) {
    std::vector<double> channels = channelsIn(text);
    // Three numbers lack the alpha, which comes first, so an opaque one goes in front. The alpha
    // is linear in either notation and skips the sRGB curve.
    if (channels.size() == 3) channels.insert(channels.begin(), 1);
    if (channels.size() != 4) return std::nullopt;
    return Color{srgbOf(channels[1]), srgbOf(channels[2]), srgbOf(channels[3]), channels[0]};
}

/// The address of a profile, the alpha and the channels.
std::optional<Color> contextColor(std::string_view text) {
    const std::size_t blank = text.find(' ');
    const std::vector<double> values = channelsIn(blank == text.npos ? "" : text.substr(blank));
    if (values.size() < 2) return std::nullopt;
    const double alpha = values.front();
    const std::span channels = std::span(values).subspan(1);
    // One or two channels count as gray, told by the first.
    if (channels.size() < 3) return Color{channels[0], channels[0], channels[0], alpha};
    if (channels.size() == 3) return Color{channels[0], channels[1], channels[2], alpha};
    // The first three of four or more channels are taken as inks and the fourth as black: an ink
    // of 0.5 under a black of 0.2 leaves 0.5 * 0.8 = 0.4 of the light.
    const auto lightOf = [black = channels[3]](double ink) { return (1 - ink) * (1 - black); };
    return Color{lightOf(channels[0]), lightOf(channels[1]), lightOf(channels[2]), alpha};
}

}  // namespace

std::optional<Color> Color::read(std::string_view text) {
    constexpr std::string_view hexadecimal = "#", linear = "sc#", context = "ContextColor";
    text = trim(text);
    if (text.starts_with(hexadecimal)) return hexadecimalColor(text.substr(hexadecimal.size()));
    if (text.starts_with(linear)) return linearColor(text.substr(linear.size()));
    if (text.starts_with(context)) return contextColor(trim(text.substr(context.size())));
    return std::nullopt;
}

Color Color::mixed(const Color& other, double share) const {
    return {std::lerp(red, other.red, share), std::lerp(green, other.green, share), std::lerp(blue, other.blue, share),
            std::lerp(alpha, other.alpha, share)};
}

std::int32_t Color::bgr() const { return byteOf(red) | byteOf(green) << 8 | byteOf(blue) << 16; }

std::int32_t byteOf(double share) {
    // Rounds to the nearest byte: 0.5 gives 127.5 + 0.5 = 128. NaN fails the comparison and so
    // becomes 0 instead of reaching the cast.
    return share > 0 ? static_cast<std::int32_t>(std::min(share, 1.0) * largestByte + 0.5) : 0;
}

}  // namespace folioport::xps
