#pragma once

#include <string>

#include "document/model/text/RtfMath.h"

namespace folioport::document {

/// An equation as it is typed in one line: "(a+b)/2", "x^2", "a_i", "√(x)".
std::string linearText(const RtfMath& math);

}  // namespace folioport::document
