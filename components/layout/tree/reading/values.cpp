/*
 * Reads the text of attributes into numbers, lengths, colours, borders and names. The readers of
 * numbers and lengths answer nothing when the text can't be read, so callers choose the fallback,
 * and they clamp what is out of range instead of refusing it. The functions that take a node build
 * on these and combine shorthand attributes with those for one side. Lists are consumed through a
 * `string_view` that each take shortens, so the order of the calls decides which piece is which.
 */
#include "components/layout/tree/reading/values.h"

#include <charconv>

#include "platform/text/numbers.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::layout {
namespace {

// Each unit has two letters, which `lengthOf` relies on when it cuts the unit off.
constexpr std::pair<std::string_view, double> pointsPerUnit[] = {{"pt", 1},         {"pc", 12},        {"in", 72},
                                                                 {"cm", 72 / 2.54}, {"mm", 72 / 25.4}, {"px", 0.75}};

constexpr std::pair<std::string_view, std::string_view> namedColors[] = {
    {"black", "#000"},     {"silver", "#c0c0c0"}, {"gray", "#808080"},   {"white", "#fff"},
    {"maroon", "#800000"}, {"red", "#f00"},       {"purple", "#800080"}, {"fuchsia", "#f0f"},
    {"green", "#008000"},  {"lime", "#0f0"},      {"olive", "#808000"},  {"yellow", "#ff0"},
    {"navy", "#000080"},   {"blue", "#00f"},      {"teal", "#008080"},   {"aqua", "#0ff"}};

// Red ends up in the lowest byte. A single digit is doubled by 0x11: "f80" gives 0xff, 0x88 and 0,
// together 0x0088ff. A part with any other character makes the whole colour unreadable.
std::optional<Color> hexadecimalColorOf(std::string_view digits) {
    if (digits.size() != 3 && digits.size() != 6) return std::nullopt;
    const std::size_t width = digits.size() / 3;
    Color color = 0;
    for (int part = 0; part < 3; ++part) {
        const char* first = digits.data() + part * width;
        std::uint8_t value = 0;
        if (std::from_chars(first, first + width, value, 16).ptr != first + width) return std::nullopt;
        color |= (width == 1 ? value * 0x11 : value) << 8 * part;
    }
    return color;
}

/// What stands between the brackets of "name(…)".
std::optional<std::string_view> argumentsOf(std::string_view text, std::string_view opening) {
    // `opening` ends with its bracket, so a text that passes both tests is longer than `opening`
    // and the length below can't wrap.
    if (!text.starts_with(opening) || !text.ends_with(')')) return std::nullopt;
    return trim(text.substr(opening.size(), text.size() - opening.size() - 1));
}

// The separator goes along with the piece, and `min` keeps the cut inside the list when there is
// no separator left. Between two commas the piece is empty although the list goes on.
std::string_view takeUpTo(std::string_view& list, char separator) {
    list = trim(list);
    const std::string_view piece = list.substr(0, list.find(separator));
    list.remove_prefix(std::min(piece.size() + 1, list.size()));
    return trim(piece);
}

}  // namespace

// The hash starts afresh at a colon, so "fo:block" gives the same value as "block".
TextHash elementOf(pugi::xml_node node) {
    TextHash hash = emptyTextHash;
    for (const char* letter = node.name(); *letter; ++letter)
        hash = *letter == ':' ? emptyTextHash : addToHash(hash, *letter);
    return hash;
}

pugi::xml_node childOf(pugi::xml_node node, std::string_view name) {
    return node.find_child([&](pugi::xml_node child) { return localName(child.name()) == name; });
}

std::string_view takeWord(std::string_view& list) { return takeUpTo(list, ' '); }
std::string_view takeEntry(std::string_view& list) { return takeUpTo(list, ','); }

// A number outside the range moves to the nearer bound: "300" within 0 to 255 gives 255.
std::optional<std::int32_t> integerOf(std::string_view text, std::int32_t least, std::int32_t most) {
    const auto number = leadingNumberIfAny(text);
    return number ? std::clamp(*number, least, most) : number;
}

std::optional<double> decimalOf(std::string_view text) {
    constexpr double largest = 1e6;
    const auto number = parseNumber<double>(text);
    return number ? std::clamp(*number, -largest, largest) : number;
}

std::optional<double> percentOf(std::string_view text) {
    return text.ends_with('%') ? decimalOf(text.substr(0, text.size() - 1)) : std::nullopt;
}

std::optional<Length> lengthOf(std::string_view text, Length em) {
    constexpr double longest = 100'000;
    constexpr std::size_t unitSize = 2;
    // Without a unit only "0" is a length. A longer bare number such as "100" fails below, as "00"
    // is no unit.
    if (text.size() <= unitSize) return text == "0" ? std::optional<Length>(0) : std::nullopt;
    const std::string_view unit = text.substr(text.size() - unitSize);
    const auto known = std::ranges::find(pointsPerUnit, unit, &std::pair<std::string_view, double>::first);
    const auto number = decimalOf(text.substr(0, text.size() - unitSize));
    if (!number || (known == std::end(pointsPerUnit) && unit != "em")) return std::nullopt;
    // `known` may be at the end here, but only for "em", which doesn't look at it. "1.5em" at a
    // font size of 10 points gives 15 points.
    return points(std::clamp(*number * (unit == "em" ? inPoints(em) : known->second), -longest, longest));
}

// A missing or unreadable length is taken from another side: "1pt 2pt" gives top 1, right 2,
// bottom 1 and left 2. Attributes for one side then override the list.
Sides<Length> sidesOf(pugi::xml_node node, const std::string& name) {
    std::string_view list = valueOf(node, name.c_str());
    const Length top = lengthOf(takeWord(list)).value_or(0);
    const Length right = lengthOf(takeWord(list)).value_or(top);
    const Length bottom = lengthOf(takeWord(list)).value_or(top);
    const Length left = lengthOf(takeWord(list)).value_or(right);
    const auto own = [&](const char* side, Length usual) { return lengthOf(node, (name + side).c_str(), usual); };
    return {own("-top", top), own("-right", right), own("-bottom", bottom), own("-left", left)};
}

std::optional<Color> colorOf(std::string_view text) {
    if (text.starts_with('#')) return hexadecimalColorOf(text.substr(1));
    if (auto parts = argumentsOf(text, "rgb(")) {
        Color color = 0;
        // A part that is missing or unreadable counts as 0, so "rgb(255, 128)" has no blue.
        for (int part = 0; part < 3; ++part) color |= integerOf(takeEntry(*parts), 0, 255).value_or(0) << 8 * part;
        return color;
    }
    // The table holds only texts with '#', so this calls itself just once. Names match in lower
    // case only.
    for (const auto& [name, digits] : namedColors)
        if (name == text) return colorOf(digits);
    return std::nullopt;
}

std::string_view addressOf(std::string_view text) {
    const std::string_view address = argumentsOf(text, "url(").value_or(text);
    // The size test keeps a lone quote from counting as both ends.
    const bool isQuoted =
        address.size() >= 2 && address.front() == address.back() && (address.front() == '\'' || address.front() == '"');
    return isQuoted ? address.substr(1, address.size() - 2) : address;
}

LineKind lineKindOf(std::string_view name) {
    if (name == "groove") return LineKind::inset;
    if (name == "ridge") return LineKind::outset;
    // The names must keep the order of `LineKind`, as their positions become its values. An
    // unknown name gives the same as "none".
    return choiceOf<LineKind>(
        name, {"none", "solid", "dotted", "dashed", "long-dashed", "dot-dash", "dot-dot-dash", "double", "triple",
               "thin-thick", "thick-thin", "thin-thick-thin", "wave", "double-wave", "inset", "outset"});
}

Border borderOf(std::string_view text) {
    constexpr Length usualWidth = points(1), largest = points(72);
    Border border;
    std::optional<Length> width;
    // The first length is the width and a later one the space. What is neither length nor colour
    // is tried as a line kind, but only until the border has one.
    for (std::string_view word; !(word = takeWord(text)).empty();) {
        if (const auto length = lengthOf(word)) {
            (width ? border.space : width.emplace()) = std::clamp<Length>(*length, 0, largest);
        } else if (const auto color = colorOf(word)) {
            border.color = *color;
        } else if (!border) {
            border.kind = lineKindOf(word);
        }
    }
    border.width = width.value_or(usualWidth);
    // A width of 0 gives the same as no line: "0pt solid" is an empty border, while "solid" alone
    // is 1 point wide.
    return border && border.width > 0 ? border : Border();
}

std::optional<Border> borderOf(pugi::xml_node node, const std::string& side) {
    const bool isSide = side == "top" || side == "right" || side == "bottom" || side == "left";
    // The more specific name comes first, and the first one with any text decides alone. A side
    // given as "none" therefore yields an empty border, not nothing, and hides a general `border`.
    for (const std::string& name : {"x:border-" + side, "border-" + side, std::string(isSide ? "border" : "")}) {
        if (name.empty()) break;
        std::string text(valueOf(node, name.c_str()));
        for (const char* part : {"-width", "-style", "-color"})
            text.append(" ").append(valueOf(node, (name + part).c_str()));
        if (!trim(text).empty()) return borderOf(text);
    }
    return std::nullopt;
}

Sides<Border> bordersOf(pugi::xml_node node) {
    const auto line = [&](const char* side) { return borderOf(node, side).value_or(Border()); };
    return {line("top"), line("right"), line("bottom"), line("left")};
}

// The name is only a beginning: "keep-together.within-page" counts for "keep-together", while
// "keep-together.within-line" and the value "auto" don't.
bool hasKeep(pugi::xml_node node, const std::string& name) {
    return std::ranges::any_of(node.attributes(), [&](pugi::xml_attribute attribute) {
        const std::string_view given = attribute.name();
        return given.starts_with(name) && !given.ends_with("line") && std::string_view(attribute.value()) != "auto";
    });
}

bool isRightToLeft(pugi::xml_node node) {
    return valueOf(node, "direction") == "rtl" || valueOf(node, "writing-mode").starts_with("rl");
}

}  // namespace folioport::layout
