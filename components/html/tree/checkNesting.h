#pragma once

#include <string_view>

namespace folioport::html {

/// Throws Failure (errorFileFormat) when more than 10,000 elements that need an end tag are open at once. The time of
/// the HTML parser grows with the square of that number, so it is estimated from the tags alone.
void checkNesting(std::string_view text);

}  // namespace folioport::html
