#pragma once

#include <string>
#include <string_view>

namespace folioport::html {

/// What `address` means where `base` is the own address, without its fragment and without "." and ".." in its path.
std::string absoluteAddress(std::string_view address, std::string_view base);

}  // namespace folioport::html
