#pragma once

#include <algorithm>
#include <initializer_list>
#include <optional>
#include <pugixml.hpp>
#include <string_view>

#include "components/layout/tree/Styles.h"
#include "platform/text/textHash.h"

// The values of attributes. What can't be read counts as not given, and all numbers come out bounded.

namespace folioport::layout {

/// An element's name without its prefix, for `switch`: `case "block"_element:`.
TextHash elementOf(pugi::xml_node node);
consteval TextHash operator""_element(const char* name, std::size_t size) { return textHash({name, size}); }

/// The first child with this name behind its prefix.
pugi::xml_node childOf(pugi::xml_node node, std::string_view name);

/// Empty when the attribute is missing.
inline std::string_view valueOf(pugi::xml_node node, const char* attribute) {
    return node.attribute(attribute).value();
}
inline bool isTrue(pugi::xml_node node, const char* attribute) { return valueOf(node, attribute) == "true"; }

/// Takes the next word off a list; empty at its end.
std::string_view takeWord(std::string_view& list);
/// Takes all up to the next comma off a list.
std::string_view takeEntry(std::string_view& list);

/// The value whose name this is; `names` are in the order of the enumeration.
template <class Enum>
Enum choiceOf(std::string_view name, std::initializer_list<std::string_view> names, Enum usual = {}) {
    const auto found = std::ranges::find(names, name);
    return found == names.end() ? usual : static_cast<Enum>(found - names.begin());
}

std::optional<std::int32_t> integerOf(std::string_view text, std::int32_t least, std::int32_t most);
/// Within a million either way.
std::optional<double> decimalOf(std::string_view text);
/// "45.5%".
std::optional<double> percentOf(std::string_view text);
/// With any unit of XSL-FO, within 100,000 points either way; `em` is the font size.
std::optional<Length> lengthOf(std::string_view text, Length em = points(12));
inline Length lengthOf(pugi::xml_node node, const char* attribute, Length usual = 0) {
    return lengthOf(valueOf(node, attribute)).value_or(usual);
}
/// From NAME with its one to four lengths, and from NAME-top and its like.
Sides<Length> sidesOf(pugi::xml_node node, const std::string& name);

/// "#rgb", "#rrggbb", "rgb(r, g, b)" or one of the sixteen names.
std::optional<Color> colorOf(std::string_view text);
/// What stands in "url('…')"; other text as it is.
std::string_view addressOf(std::string_view text);

LineKind lineKindOf(std::string_view name);
/// Width, style and colour in any order; a second length is the space.
Border borderOf(std::string_view text);
/// From `x:border-SIDE` or `border-SIDE`, for the four sides also from `border`; nothing when none is there.
std::optional<Border> borderOf(pugi::xml_node node, const std::string& side);
Sides<Border> bordersOf(pugi::xml_node node);

/// Whether a keep such as "keep-together" holds for pages or columns.
bool hasKeep(pugi::xml_node node, const std::string& name);
bool isRightToLeft(pugi::xml_node node);

}  // namespace folioport::layout
