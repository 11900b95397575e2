#pragma once

#include <string_view>

namespace folioport::graphics {

/// What a page that needs the pixels of a picture file counts for them, in nanoseconds. A nearly empty picture costs
/// more than it takes where a small document could hold many of them; one that no decoder takes costs nothing.
double costOfDecoding(std::string_view file);

}  // namespace folioport::graphics
