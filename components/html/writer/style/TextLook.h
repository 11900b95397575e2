#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "components/html/writer/style/Declarations.h"
#include "document/model/RtfDocument.h"

namespace folioport::html::writer {

/// The colour of text that has none of its own, as 0xRRGGBB. On a white ground, white text is given it too, as it lay
/// on something that the page doesn't have there.
enum class Ink : std::uint32_t { black = 0, white = 0xFFFFFF, blackOnWhite = 0x1000000 };

/// White on a dark ground, else black.
Ink inkOn(const document::RtfColor& ground);
/// `around` where the shading is transparent.
Ink inkOn(const document::RtfColorTable& colors, const document::RtfShading& shading, Ink around);

/// The formatting of characters as values of CSS; by default what a browser starts with.
struct TextLook {
    std::string fontName;
    std::string family;  // both empty for text that may have any font
    std::int64_t halfPoints = 0;
    bool isBold = false;
    bool isItalic = false;
    bool hasSmallCaps = false;
    bool isUpperCase = false;
    std::string color = "#000000";
    std::string_view decoration = "none";

    /// What only a run can have.
    struct Own {
        std::string_view script;   // "sub", "sup" or nothing
        std::int64_t raise = 0;    // half-points
        std::int64_t spacing = 0;  // twips
        std::string background = "transparent";
        std::string border = "none";

        auto operator<=>(const Own&) const = default;
    } own;

    /// In a book dark grey text has no colour of its own, and other dark text is a little lighter, since a reader at
    /// night would leave it dark on black.
    static TextLook of(const document::RtfDocument& document, const document::RtfCharProperty& property, Ink ink,
                       bool isInBook);

    /// Adds what differs from `given` in family and size.
    void declareFont(Declarations& declarations, const TextLook& given) const;
    /// Adds what differs from `given`, but not the script. Text on a ground of its own says its colour in any case, as
    /// a reader at night may turn all other text light; for the same reason text in the colour of what lies around it
    /// only goes back to that.
    void declare(Declarations& declarations, const TextLook& given, bool hasOwnGround = false,
                 std::string_view colorAround = {}) const;

    auto operator<=>(const TextLook&) const = default;
};

/// A border as the value of `border`. A line in the colour of the text beside it names none, so that both turn light at
/// night.
std::string borderValue(const document::RtfColorTable& colors, const document::RtfBorder& border,
                        std::string_view textColor);
/// The line round a shape; empty for none.
std::string borderValue(const document::RtfShape& shape, std::string_view textColor = {});

}  // namespace folioport::html::writer
