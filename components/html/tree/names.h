#pragma once

#include <algorithm>
#include <initializer_list>
#include <string_view>

namespace folioport::html {

inline bool isOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
    return std::ranges::find(names, name) != names.end();
}

}  // namespace folioport::html
