#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "components/html/writer/style/Declarations.h"
#include "document/model/RtfDocument.h"

namespace folioport::html::writer {

struct TextLook;

/// Twips to the left of the text that a browser leaves at the edges of a page.
inline constexpr std::int64_t usualOutreach = -160;

/// The four values of `border`, in the order of `margin`.
struct BorderValues {
    std::array<std::string, 4> sides{"none", "none", "none", "none"};

    void declare(Declarations& declarations, const BorderValues& given) const;
};

/// How a paragraph meets the one above or below it.
struct Joint {
    bool dropsSpace = false;
    bool sharesBorders = false;  // one frame goes round both

    /// `one`'s side of the joint.
    static Joint between(const document::RtfParagraphProperty& one, const document::RtfParagraphProperty& other);

    auto operator<=>(const Joint&) const = default;
};

/// What a paragraph's look depends on beside its records.
struct BoxPlace {
    Joint above, below;
    std::int64_t lineWidth = 0;   // twips; 0 where it isn't known
    std::int64_t listIndent = 0;  // twips of that which the lists round it have taken
    bool hasMarker = false;       // the browser draws its number
    bool beginsPage = false;
    std::int64_t tabDistance = 0;  // twips; 0 for the usual one
    bool hasFloatingEnd = false;

    auto operator<=>(const BoxPlace&) const = default;
};

/// Twips from the side where lines start to the text of a list item.
std::int64_t itemIndentOf(const document::RtfParagraphProperty& property, bool hasMarker);

/// The formatting of a paragraph as values of CSS; by default what a browser starts with.
struct BoxLook {
    std::string margin;  // differs from element to element
    std::string padding = "0";
    BorderValues borders;
    std::string background = "transparent";
    std::string_view align;  // empty for the side where lines start
    std::string firstIndent = "0";
    std::string lineHeight = "normal";
    bool beginsPage = false;
    std::int64_t tabDistance = 0;
    bool hasFloatingEnd = false;
    bool reachesOut = false;  // of the text's width, where a narrow window would cut it

    static BoxLook of(const document::RtfColorTable& colors, const document::RtfParagraphProperty& property,
                      const TextLook& text, const BoxPlace& place = {});

    /// Adds what differs from `given`.
    void declare(Declarations& declarations, const BoxLook& given, bool isRightToLeft) const;
};

}  // namespace folioport::html::writer
