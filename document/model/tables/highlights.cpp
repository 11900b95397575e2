/*
 * Translates between free colours and the sixteen fixed highlight names, in one direction by
 * nearest colour and in the other by exact name.
 */
#include "document/model/tables/highlights.h"

#include <algorithm>
#include <array>

namespace folioport::document {
namespace {

struct Highlight {
    std::string_view name;
    RtfColor color;
};

// The order matters for ties, where the earlier entry wins: 0, 0, 197 is equally far from "blue"
// and "darkBlue" and becomes "blue".
constexpr auto highlights = std::to_array<Highlight>({
    {"black", {0, 0, 0}},
    {"blue", {0, 0, 255}},
    {"cyan", {0, 255, 255}},
    {"darkBlue", {0, 0, 139}},
    {"darkCyan", {0, 139, 139}},
    {"darkGray", {169, 169, 169}},
    {"darkGreen", {0, 100, 0}},
    {"darkMagenta", {128, 0, 128}},
    {"darkRed", {139, 0, 0}},
    {"darkYellow", {128, 128, 0}},
    {"green", {0, 255, 0}},
    {"lightGray", {211, 211, 211}},
    {"magenta", {255, 0, 255}},
    {"red", {255, 0, 0}},
    {"white", {255, 255, 255}},
    {"yellow", {255, 255, 0}},
});

// The squared distance orders colours as the real one would, without a root. It is at most 195075;
// theme, tint and shade don't count.
int distance(const RtfColor& left, const RtfColor& right) {
    const int red = left.Red - right.Red;
    const int green = left.Green - right.Green;
    const int blue = left.Blue - right.Blue;
    return red * red + green * green + blue * blue;
}

}  // namespace

std::string_view HighlightName(const RtfColor& color) {
    return std::ranges::min_element(highlights, {},
                                    [&color](const Highlight& highlight) { return distance(highlight.color, color); })
        ->name;
}

std::optional<RtfColor> highlightColor(std::string_view name) {
    // Upper and lower case matter: "darkblue" isn't found.
    const auto found = std::ranges::find(highlights, name, &Highlight::name);
    if (found == highlights.end()) return std::nullopt;
    return found->color;
}

}  // namespace folioport::document
