#pragma once

#include <optional>
#include <pugixml.hpp>
#include <vector>

#include "components/html/css/ComputedStyle.h"

namespace folioport::html {

struct Reading;

/// A child of a flex or grid container, or one of the floats that make a row.
struct Item {
    pugi::xml_node node;
    const ComputedStyle* style;  // null for a text

    bool floatsRight() const { return style && style->floating == Float::right; }
    /// What it takes before the room that is left is shared.
    Length basis() const;
};

/// Those that can be seen, the ones that float to the right last; none when one is longer than `longest` or has a place
/// of its own.
std::vector<Item> itemsOf(pugi::xml_node container, const ComputedStyle& style, std::size_t longest, Reading& reading);

/// In bytes; a node counts as one more. Nothing for more than `most`, and 0 for what can't be seen.
std::optional<std::size_t> lengthUpTo(std::size_t most, pugi::xml_node element, Reading& reading);

}  // namespace folioport::html
