/*
 * Turns the colour notations of documents (hexadecimal digits, names, percentages, hue with
 * saturation and luminance) into RtfColor values and collects the colours of a document in a
 * table. Records keep positions in that table, so entries are appended and never moved. Beside the
 * entries a map leads from a packed key to a position, which finds an equal colour without a
 * search. Both ways of adding a colour keep the two in step.
 */
#include "document/model/tables/RtfColorTable.h"

#include <algorithm>
#include <cmath>

#include "document/model/tables/fontFields.h"
#include "document/model/textFunctions.h"
#include "platform/text/hexadecimal.h"
#include "platform/text/namedColors.h"

namespace folioport::document {
namespace {

// DrawingML has a short and a long form of many names ("dkBlue", "darkBlue") and two spellings of gray.
std::string longName(std::string_view name) {
    std::string result(name);
    // The capital after it marks a prefix: "dkBlue" becomes "darkBlue", while a name that merely
    // begins with these letters stays as it is.
    const auto replacePrefix = [&result](std::string_view prefix, std::string_view by) {
        if (result.size() > prefix.size() && result.starts_with(prefix) &&
            std::isupper(static_cast<unsigned char>(result[prefix.size()])))
            result.replace(0, prefix.size(), by);
    };
    replacePrefix("dk", "dark");
    replacePrefix("lt", "light");
    replacePrefix("med", "medium");
    // The last letter but one is the "e": "dkGrey" is "darkGrey" by now and becomes "darkGray".
    if (result.ends_with("Grey") || result == "grey") result[result.size() - 2] = 'a';
    return result;
}

// The fraction is cut off, not rounded: 0.5 gives 127.
std::uint8_t channel(double value) { return static_cast<std::uint8_t>(std::clamp(value, 0.0, 1.0) * 255); }

// Each field has bits of its own (theme from 40, tint from 32, shade from 24, then the three
// channels), so only colours equal in all six fields share a key.
std::uint64_t keyOf(const RtfColor& color) {
    return std::uint64_t{color.ThemeColor} << 40 | std::uint64_t{color.Tint} << 32 | std::uint64_t{color.Shade} << 24 |
           color.redGreenBlue();
}

}  // namespace

std::optional<RtfColor> RtfColor::fromHexString(std::string_view text) {
    // "auto" needs its own test because its "a" passes for a hexadecimal digit.
    if (text == "auto" || text.find_first_of("0123456789abcdefABCDEF") == std::string_view::npos) return std::nullopt;
    const std::uint32_t color = ParseHexColor(text);
    return fromBlueGreenRed(color);
}

std::optional<RtfColor> RtfColor::FromPresetName(std::string_view name) {
    const std::string wanted = longName(name);
    const NamedColor* found = findNamedColor(wanted);
    // Only the exact spelling counts, so an entry found under a different one gives none.
    if (!found || found->name != wanted) return std::nullopt;
    return RtfColor(found->redGreenBlue);
}

std::optional<std::uint8_t> RtfColor::GetThemeColorIndex(std::string_view name) {
    if (name == "phClr") name = "lt2";
    for (const Code& color : themeColors)
        if (color.name == name) return static_cast<std::uint8_t>(color.value);
    return std::nullopt;
}

void RtfColor::SetRGBPercent(int red, int green, int blue) {
    // Clamped before it is multiplied, so the product stays within 25500; 50 percent gives 127.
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

    // The greatest and the least channel. Hue 0.25, saturation 1 and luminance 0.5 give high 1,
    // low 0 and sixths 1.5, so rising and falling are both 0.5 and case 1 sets 127, 255, 0.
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
    // An empty entry takes position 0 first, so that no real colour gets the position of the
    // automatic one.
    if (colors_.empty()) colors_.emplace_back();
    const auto [entry, isNew] = positions_.try_emplace(keyOf(color), colors_.size());
    if (isNew) colors_.emplace_back(color);
    return entry->second;
}

void RtfColorTable::DirectAddItem(const std::optional<RtfColor>& color) {
    // The first entry stays out of the map, or AddItem could give 0 for an equal colour. Of equal
    // entries the map keeps the first position.
    if (color && !colors_.empty()) positions_.try_emplace(keyOf(*color), colors_.size());
    colors_.push_back(color);
}

const RtfColor* RtfColorTable::GetColor(Number reference) const {
    if (reference < 0 || static_cast<std::size_t>(*reference) >= colors_.size()) return nullptr;
    const std::optional<RtfColor>& color = colors_[*reference];
    return color ? &*color : nullptr;
}

// The first entry with this theme colour wins, whatever its tint and shade.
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
