#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "document/model/Number.h"

namespace folioport::document {

struct RtfColor {
    std::uint8_t ThemeColor = 0;  // 0 for none, 1 to 16 in the order of the theme names
    std::uint8_t Red = 0;
    std::uint8_t Green = 0;
    std::uint8_t Blue = 0;
    std::uint8_t Tint = 255;  // 255 for none
    std::uint8_t Shade = 0;

    constexpr RtfColor() = default;
    constexpr RtfColor(std::uint8_t red, std::uint8_t green, std::uint8_t blue) : Red(red), Green(green), Blue(blue) {}
    constexpr explicit RtfColor(std::uint32_t redGreenBlue)  // 0xRRGGBB
        : RtfColor(redGreenBlue >> 16 & 0xFF, redGreenBlue >> 8 & 0xFF, redGreenBlue & 0xFF) {}

    /// From red + 256 × green + 65536 × blue, as shapes and pages have their colours.
    static constexpr RtfColor fromBlueGreenRed(std::int64_t number) {
        return RtfColor(number & 0xFF, number >> 8 & 0xFF, number >> 16 & 0xFF);
    }
    /// The colour of six hexadecimal digits, with "#" or "0x" before them or not. "auto" and texts without a digit give
    /// none: they are reference 0.
    static std::optional<RtfColor> fromHexString(std::string_view text);
    /// A colour that DrawingML knows by name.
    static std::optional<RtfColor> FromPresetName(std::string_view name);
    /// The theme colour of a DrawingML name such as "accent1".
    static std::optional<std::uint8_t> GetThemeColorIndex(std::string_view name);

    /// These set red, green and blue only.
    void SetRGBPercent(int red, int green, int blue);
    void SetHSL(double hue, double saturation, double luminance);  // 0 to 1; the hue is a fraction of a full turn

    constexpr std::uint32_t redGreenBlue() const { return std::uint32_t{Red} << 16 | std::uint32_t{Green} << 8 | Blue; }
    bool operator==(const RtfColor&) const = default;
};

/// Six lower-case digits: "ff0080".
std::string hex(const RtfColor& color);

/// The colours of a document. Records refer to a colour by its position; position 0 is the automatic colour.
class RtfColorTable {
public:
    /// Gives the position of an equal colour, or adds it. Never gives 0.
    Number AddItem(const RtfColor& color);
    /// Adds the next entry of an RTF colour table, the first one included. An entry may be empty.
    void DirectAddItem(const std::optional<RtfColor>& color);

    /// Null for an empty entry and for a position that the table doesn't have.
    const RtfColor* GetColor(Number reference) const;
    const RtfColor* GetColorByTheme(int themeColor) const;
    const RtfColor* GetColorByThemeName(std::string_view name) const;

    bool empty() const { return colors_.empty(); }
    std::size_t size() const { return colors_.size(); }
    /// All entries from position 0 on.
    auto begin() const { return colors_.begin(); }
    auto end() const { return colors_.end(); }

private:
    std::vector<std::optional<RtfColor>> colors_;
    std::unordered_map<std::uint64_t, std::size_t> positions_;
};

}  // namespace folioport::document
