#pragma once

#include <string_view>

namespace folioport::common {

/// The Western code page of DOS, which the command line of Windows still writes, or that of older Macs, when its
/// letters stand where the text would have signs within words if it were in the `likeliest` encoding; else empty.
std::string_view findOldAlphabet(std::string_view bytes, std::string_view likeliest);

}  // namespace folioport::common
