#pragma once

#include <pugixml.hpp>
#include <string>

namespace folioport::html {

/// An element of MathML as one line of text: "(a+b)/2", "x^2", "a_i", "√(x)".
std::string linearMath(pugi::xml_node element);

}  // namespace folioport::html
