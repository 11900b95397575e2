#pragma once

#include <string_view>

namespace folioport::html {

/// Throws Failure (errorFileFormat) when more than 10,000 elements that need an end tag are open at once, or one has
/// more attributes than that. The time of the HTML parser grows with the square of both, so they are estimated from the
/// tags alone.
void checkNesting(std::string_view text);

}  // namespace folioport::html
