#pragma once

#include <string>
#include <string_view>

#include "document/model/text/RtfMath.h"

namespace folioport::document {

/// An equation as it is typed in one line: "(a+b)/2", "x^2", "a_i", "√(x)". A tab stands before its number.
std::string linearText(const RtfMath& math);

/// Whether it holds together in such a line without brackets: a name, a number or one character.
bool isOneTerm(std::string_view text);

}  // namespace folioport::document
