#pragma once

#include <string>
#include <string_view>

namespace folioport::tools {

/// The arithmetic data of a JBIG2 generic region with template 0 and its usual adaptive pixels. The rows are whole
/// bytes, with 1 for black.
std::string encodeGenericRegion(std::string_view rows, int width);

}  // namespace folioport::tools
