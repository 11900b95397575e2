#pragma once

#include <algorithm>
#include <initializer_list>
#include <string_view>

namespace folioport::html {

inline bool isOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
    return std::ranges::find(names, name) != names.end();
}

inline bool isList(std::string_view name) { return isOneOf(name, {"ul", "ol", "menu", "dir"}); }

/// 1 to 6 for "h1" to "h6", else 0.
inline int headingLevelOf(std::string_view name) {
    return name.size() == 2 && name[0] == 'h' && name[1] >= '1' && name[1] <= '6' ? name[1] - '0' : 0;
}

}  // namespace folioport::html
