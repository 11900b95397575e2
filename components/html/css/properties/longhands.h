#pragma once

#include <string>
#include <vector>

#include "components/html/css/properties/Declarations.h"
#include "components/html/css/syntax/Token.h"

namespace folioport::html {

/// A property that is no shorthand.
struct Longhand {
    std::string name;
    /// For a value of at least one token; an empty setter when it is wrong.
    std::function<Setter(Tokens)> parse;
    Setter inherit;
    Setter initial;
    /// Another one sets the same, as "margin-inline-start" and "margin-left": of the two, the later declaration counts.
    bool hasOtherName = false;
};

/// All that we know, each after those that its value may depend on, and last those with another name.
const std::vector<Longhand>& longhands();

/// By Side.
inline const Sides<std::string> sideNames{"top", "right", "bottom", "left"};

}  // namespace folioport::html
