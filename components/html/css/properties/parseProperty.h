#pragma once

#include <string>
#include <vector>

#include "components/html/css/properties/Declarations.h"
#include "components/html/css/syntax/Token.h"

namespace folioport::html {

struct Setting {
    std::size_t property;  // its place in longhands()
    Setter set;
};

/// What one declaration sets: several properties for a shorthand, none for an unknown name or a wrong value.
std::vector<Setting> parseProperty(const std::string& name, Tokens value);

}  // namespace folioport::html
