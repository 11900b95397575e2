#pragma once

#include <string>

namespace folioport::tools {

/// One line of the standard input. A terminal asks for it, and doesn't show it.
std::string readPassword();

}  // namespace folioport::tools
