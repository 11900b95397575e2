/*
 * Maps the many names under which the standard fonts appear to the standard ones, and picks a
 * standard font by its style. Both functions use one table: withoutAlias() searches its aliases,
 * while standardFontLike() computes a row number, so the order of the first twelve rows matters.
 */
#include "components/pdfreader/fonts/entries/standardFontNames.h"

#include <algorithm>
#include <array>
#include <string>

namespace folioport::pdfreader {
namespace {

struct StandardFontAliases {
    std::string_view name;
    // Rows with fewer aliases end in empty strings. A sixth alias needs a larger array.
    std::array<std::string_view, 5> aliases;
};

// In groups of four, by width, serifs, weight and slant.
constexpr StandardFontAliases standardFontAliases[] = {
    {"Courier", {"CourierNew", "CourierNewPSMT"}},
    {"Courier-Oblique", {"Courier,Italic", "CourierNew,Italic", "CourierNew-Italic", "CourierNewPS-ItalicMT"}},
    {"Courier-Bold", {"Courier,Bold", "CourierNew,Bold", "CourierNew-Bold", "CourierNewPS-BoldMT"}},
    {"Courier-BoldOblique",
     {"Courier,BoldItalic", "CourierNew,BoldItalic", "CourierNew-BoldItalic", "CourierNewPS-BoldItalicMT"}},
    {"Helvetica", {"Arial", "ArialMT"}},
    {"Helvetica-Oblique", {"Arial,Italic", "Arial-Italic", "Arial-ItalicMT", "Helvetica,Italic", "Helvetica-Italic"}},
    {"Helvetica-Bold", {"Arial,Bold", "Arial-Bold", "Arial-BoldMT", "Helvetica,Bold"}},
    {"Helvetica-BoldOblique",
     {"Arial,BoldItalic", "Arial-BoldItalic", "Arial-BoldItalicMT", "Helvetica,BoldItalic", "Helvetica-BoldItalic"}},
    {"Times-Roman", {"TimesNewRoman", "TimesNewRomanPS", "TimesNewRomanPSMT"}},
    {"Times-Italic",
     {"TimesNewRoman,Italic", "TimesNewRoman-Italic", "TimesNewRomanPS-Italic", "TimesNewRomanPS-ItalicMT",
      "TimesNewRomanPSMT,Italic"}},
    {"Times-Bold",
     {"TimesNewRoman,Bold", "TimesNewRoman-Bold", "TimesNewRomanPS-Bold", "TimesNewRomanPS-BoldMT",
      "TimesNewRomanPSMT,Bold"}},
    {"Times-BoldItalic",
     {"TimesNewRoman,BoldItalic", "TimesNewRoman-BoldItalic", "TimesNewRomanPS-BoldItalic",
      "TimesNewRomanPS-BoldItalicMT", "TimesNewRomanPSMT,BoldItalic"}},
    {"Symbol", {"Symbol,Bold", "Symbol,BoldItalic", "Symbol,Italic"}},
};

}  // namespace

// Blanks are ignored in the comparison, so "Times New Roman,Bold" gives "Times-Bold"; upper and
// lower case must match. Any other name comes back as it was, blanks included, and still points to
// the caller's text, which must live long enough.
std::string_view withoutAlias(std::string_view name) {
    std::string key(name);
    std::erase(key, ' ');
    for (const auto& [standardName, aliases] : standardFontAliases) {
        // An empty key would match the unused places in the first row and turn a font without a
        // name into Courier.
        if (!key.empty() && std::ranges::count(aliases, key) > 0) return standardName;
    }
    return name;
}

std::string_view standardFontLike(bool fixedWidth, bool serif, bool bold, bool italic) {
    constexpr int courier = 0, helvetica = 4, times = 8;
    // Fixed width outweighs serifs. A bold italic font with serifs gets row 8 + 2 + 1 = 11,
    // "Times-BoldItalic", the highest that can be reached, so Symbol is never the answer.
    return standardFontAliases[(fixedWidth ? courier : serif ? times : helvetica) + 2 * bold + italic].name;
}

}  // namespace folioport::pdfreader
