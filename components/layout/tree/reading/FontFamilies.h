#pragma once

#include <pugixml.hpp>
#include <string_view>
#include <unordered_map>

#include "components/layout/tree/Document.h"

namespace folioport::layout {

/// The families that the text names, each with what its `x:font` declares. Embedded fonts are read on their first use.
class FontFamilies {
public:
    FontFamilies(Document& document, pugi::xml_node declarations);

    /// `names` is a value of `font-family`.
    const FontFamily* family(const std::string& names);

private:
    std::deque<FontFamily>& families_;
    std::unordered_map<std::string_view, pugi::xml_node> declared_;
    std::unordered_map<std::string, const FontFamily*> known_;
};

}  // namespace folioport::layout
