#pragma once

#include <string>

namespace folioport {

/// What to type for the tool that converts without a window. Where both are installed, each has a link in `bin`.
std::string convertCommand();

}  // namespace folioport
