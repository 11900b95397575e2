#include "document/model/tables/RtfColorTable.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "document/model/tables/fontFields.h"
#include "document/model/textFunctions.h"
#include "platform/text/hexadecimal.h"

namespace folioport::document {
namespace {

struct PresetColor {
    std::string_view name;
    std::uint32_t redGreenBlue;
};

constexpr auto presetColors = std::to_array<PresetColor>({{"aliceBlue", 0xF0F8FF},
                                                          {"antiqueWhite", 0xFAEBD7},
                                                          {"aqua", 0x00FFFF},
                                                          {"aquamarine", 0x7FFFD4},
                                                          {"azure", 0xF0FFFF},
                                                          {"beige", 0xF5F5DC},
                                                          {"bisque", 0xFFE4C4},
                                                          {"black", 0x000000},
                                                          {"blanchedAlmond", 0xFFEBCD},
                                                          {"blue", 0x0000FF},
                                                          {"blueViolet", 0x8A2BE2},
                                                          {"brown", 0xA52A2A},
                                                          {"burlyWood", 0xDEB887},
                                                          {"cadetBlue", 0x5F9EA0},
                                                          {"chartreuse", 0x7FFF00},
                                                          {"chocolate", 0xD2691E},
                                                          {"coral", 0xFF7F50},
                                                          {"cornflowerBlue", 0x6495ED},
                                                          {"cornsilk", 0xFFF8DC},
                                                          {"crimson", 0xDC143C},
                                                          {"cyan", 0x00FFFF},
                                                          {"darkBlue", 0x00008B},
                                                          {"darkCyan", 0x008B8B},
                                                          {"darkGoldenrod", 0xB8860B},
                                                          {"darkGray", 0xA9A9A9},
                                                          {"darkGreen", 0x006400},
                                                          {"darkKhaki", 0xBDB76B},
                                                          {"darkMagenta", 0x8B008B},
                                                          {"darkOliveGreen", 0x556B2F},
                                                          {"darkOrange", 0xFF8C00},
                                                          {"darkOrchid", 0x9932CC},
                                                          {"darkRed", 0x8B0000},
                                                          {"darkSalmon", 0xE9967A},
                                                          {"darkSeaGreen", 0x8FBC8F},
                                                          {"darkSlateBlue", 0x483D8B},
                                                          {"darkSlateGray", 0x2F4F4F},
                                                          {"darkTurquoise", 0x00CED1},
                                                          {"darkViolet", 0x9400D3},
                                                          {"deepPink", 0xFF1493},
                                                          {"deepSkyBlue", 0x00BFFF},
                                                          {"dimGray", 0x696969},
                                                          {"dodgerBlue", 0x1E90FF},
                                                          {"firebrick", 0xB22222},
                                                          {"floralWhite", 0xFFFAF0},
                                                          {"forestGreen", 0x228B22},
                                                          {"fuchsia", 0xFF00FF},
                                                          {"gainsboro", 0xDCDCDC},
                                                          {"ghostWhite", 0xF8F8FF},
                                                          {"gold", 0xFFD700},
                                                          {"goldenrod", 0xDAA520},
                                                          {"gray", 0x808080},
                                                          {"green", 0x008000},
                                                          {"greenYellow", 0xADFF2F},
                                                          {"honeydew", 0xF0FFF0},
                                                          {"hotPink", 0xFF69B4},
                                                          {"indianRed", 0xCD5C5C},
                                                          {"indigo", 0x4B0082},
                                                          {"ivory", 0xFFFFF0},
                                                          {"khaki", 0xF0E68C},
                                                          {"lavender", 0xE6E6FA},
                                                          {"lavenderBlush", 0xFFF0F5},
                                                          {"lawnGreen", 0x7CFC00},
                                                          {"lemonChiffon", 0xFFFACD},
                                                          {"lightBlue", 0xADD8E6},
                                                          {"lightCoral", 0xF08080},
                                                          {"lightCyan", 0xE0FFFF},
                                                          {"lightGoldenrodYellow", 0xFAFAD2},
                                                          {"lightGray", 0xD3D3D3},
                                                          {"lightGreen", 0x90EE90},
                                                          {"lightPink", 0xFFB6C1},
                                                          {"lightSalmon", 0xFFA07A},
                                                          {"lightSeaGreen", 0x20B2AA},
                                                          {"lightSkyBlue", 0x87CEFA},
                                                          {"lightSlateGray", 0x778899},
                                                          {"lightSteelBlue", 0xB0C4DE},
                                                          {"lightYellow", 0xFFFFE0},
                                                          {"lime", 0x00FF00},
                                                          {"limeGreen", 0x32CD32},
                                                          {"linen", 0xFAF0E6},
                                                          {"magenta", 0xFF00FF},
                                                          {"maroon", 0x800000},
                                                          {"mediumAquamarine", 0x66CDAA},
                                                          {"mediumBlue", 0x0000CD},
                                                          {"mediumOrchid", 0xBA55D3},
                                                          {"mediumPurple", 0x9370DB},
                                                          {"mediumSeaGreen", 0x3CB371},
                                                          {"mediumSlateBlue", 0x7B68EE},
                                                          {"mediumSpringGreen", 0x00FA9A},
                                                          {"mediumTurquoise", 0x48D1CC},
                                                          {"mediumVioletRed", 0xC71585},
                                                          {"midnightBlue", 0x191970},
                                                          {"mintCream", 0xF5FFFA},
                                                          {"mistyRose", 0xFFE4E1},
                                                          {"moccasin", 0xFFE4B5},
                                                          {"navajoWhite", 0xFFDEAD},
                                                          {"navy", 0x000080},
                                                          {"oldLace", 0xFDF5E6},
                                                          {"olive", 0x808000},
                                                          {"oliveDrab", 0x6B8E23},
                                                          {"orange", 0xFFA500},
                                                          {"orangeRed", 0xFF4500},
                                                          {"orchid", 0xDA70D6},
                                                          {"paleGoldenrod", 0xEEE8AA},
                                                          {"paleGreen", 0x98FB98},
                                                          {"paleTurquoise", 0xAFEEEE},
                                                          {"paleVioletRed", 0xDB7093},
                                                          {"papayaWhip", 0xFFEFD5},
                                                          {"peachPuff", 0xFFDAB9},
                                                          {"peru", 0xCD853F},
                                                          {"pink", 0xFFC0CB},
                                                          {"plum", 0xDDA0DD},
                                                          {"powderBlue", 0xB0E0E6},
                                                          {"purple", 0x800080},
                                                          {"red", 0xFF0000},
                                                          {"rosyBrown", 0xBC8F8F},
                                                          {"royalBlue", 0x4169E1},
                                                          {"saddleBrown", 0x8B4513},
                                                          {"salmon", 0xFA8072},
                                                          {"sandyBrown", 0xF4A460},
                                                          {"seaGreen", 0x2E8B57},
                                                          {"seaShell", 0xFFF5EE},
                                                          {"sienna", 0xA0522D},
                                                          {"silver", 0xC0C0C0},
                                                          {"skyBlue", 0x87CEEB},
                                                          {"slateBlue", 0x6A5ACD},
                                                          {"slateGray", 0x708090},
                                                          {"snow", 0xFFFAFA},
                                                          {"springGreen", 0x00FF7F},
                                                          {"steelBlue", 0x4682B4},
                                                          {"tan", 0xD2B48C},
                                                          {"teal", 0x008080},
                                                          {"thistle", 0xD8BFD8},
                                                          {"tomato", 0xFF6347},
                                                          {"turquoise", 0x40E0D0},
                                                          {"violet", 0xEE82EE},
                                                          {"wheat", 0xF5DEB3},
                                                          {"white", 0xFFFFFF},
                                                          {"whiteSmoke", 0xF5F5F5},
                                                          {"yellow", 0xFFFF00},
                                                          {"yellowGreen", 0x9ACD32}});
static_assert(std::ranges::is_sorted(presetColors, {}, &PresetColor::name));

// DrawingML has a short and a long form of many names ("dkBlue", "darkBlue") and two spellings of gray.
std::string longName(std::string_view name) {
    std::string result(name);
    const auto replacePrefix = [&result](std::string_view prefix, std::string_view by) {
        if (result.size() > prefix.size() && result.starts_with(prefix) &&
            std::isupper(static_cast<unsigned char>(result[prefix.size()])))
            result.replace(0, prefix.size(), by);
    };
    replacePrefix("dk", "dark");
    replacePrefix("lt", "light");
    replacePrefix("med", "medium");
    if (result.ends_with("Grey") || result == "grey") result[result.size() - 2] = 'a';
    return result;
}

std::uint8_t channel(double value) { return static_cast<std::uint8_t>(std::clamp(value, 0.0, 1.0) * 255); }

std::uint64_t keyOf(const RtfColor& color) {
    return std::uint64_t{color.ThemeColor} << 40 | std::uint64_t{color.Tint} << 32 | std::uint64_t{color.Shade} << 24 |
           color.redGreenBlue();
}

}  // namespace

std::optional<RtfColor> RtfColor::fromHexString(std::string_view text) {
    if (text == "auto" || text.find_first_of("0123456789abcdefABCDEF") == std::string_view::npos) return std::nullopt;
    const std::uint32_t color = ParseHexColor(text);
    return fromBlueGreenRed(color);
}

std::optional<RtfColor> RtfColor::FromPresetName(std::string_view name) {
    const std::string wanted = longName(name);
    const auto found = std::ranges::lower_bound(presetColors, std::string_view(wanted), {}, &PresetColor::name);
    if (found == presetColors.end() || found->name != wanted) return std::nullopt;
    return RtfColor(found->redGreenBlue);
}

std::optional<std::uint8_t> RtfColor::GetThemeColorIndex(std::string_view name) {
    if (name == "phClr") name = "lt2";
    for (const Code& color : themeColors)
        if (color.name == name) return static_cast<std::uint8_t>(color.value);
    return std::nullopt;
}

void RtfColor::SetRGBPercent(int red, int green, int blue) {
    const auto part = [](int percent) { return static_cast<std::uint8_t>(std::clamp(percent, 0, 100) * 255 / 100); };
    Red = part(red);
    Green = part(green);
    Blue = part(blue);
}

void RtfColor::SetHSL(double hue, double saturation, double luminance) {
    const auto inRange = [](double value) {
        return value >= 0 ? std::min(value, 1.0) : 0.0;
    };  // also for "not a number"
    hue = inRange(hue);
    saturation = inRange(saturation);
    luminance = inRange(luminance);

    const double high =
        luminance <= 0.5 ? luminance * (1 + saturation) : luminance + saturation - luminance * saturation;
    const double low = 2 * luminance - high;
    const double sixths = std::fmod(hue * 6, 6);  // a full turn is red again
    const double rising = low + (high - low) * (sixths - std::floor(sixths));
    const double falling = high + low - rising;
    const auto set = [this](double red, double green, double blue) {
        Red = channel(red);
        Green = channel(green);
        Blue = channel(blue);
    };
    switch (static_cast<int>(sixths)) {
        case 0: set(high, rising, low); break;
        case 1: set(falling, high, low); break;
        case 2: set(low, high, rising); break;
        case 3: set(low, falling, high); break;
        case 4: set(rising, low, high); break;
        default: set(high, low, falling); break;
    }
}

std::string hex(const RtfColor& color) { return hexadecimal(color.redGreenBlue(), 6, Letters::lowerCase); }

Number RtfColorTable::AddItem(const RtfColor& color) {
    if (colors_.empty()) colors_.emplace_back();
    const auto [entry, isNew] = positions_.try_emplace(keyOf(color), colors_.size());
    if (isNew) colors_.emplace_back(color);
    return entry->second;
}

void RtfColorTable::DirectAddItem(const std::optional<RtfColor>& color) {
    if (color && !colors_.empty()) positions_.try_emplace(keyOf(*color), colors_.size());
    colors_.push_back(color);
}

const RtfColor* RtfColorTable::GetColor(Number reference) const {
    if (reference < 0 || static_cast<std::size_t>(*reference) >= colors_.size()) return nullptr;
    const std::optional<RtfColor>& color = colors_[*reference];
    return color ? &*color : nullptr;
}

const RtfColor* RtfColorTable::GetColorByTheme(int themeColor) const {
    for (const std::optional<RtfColor>& color : colors_)
        if (color && color->ThemeColor == themeColor) return &*color;
    return nullptr;
}

const RtfColor* RtfColorTable::GetColorByThemeName(std::string_view name) const {
    const std::optional<std::uint8_t> themeColor = RtfColor::GetThemeColorIndex(name);
    return themeColor ? GetColorByTheme(*themeColor) : nullptr;
}

}  // namespace folioport::document
