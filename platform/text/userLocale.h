#pragma once

#include <string_view>

namespace folioport {

/// As the environment names it: "de_AT.UTF-8"; empty when it doesn't.
std::string_view userLocale();

}  // namespace folioport
