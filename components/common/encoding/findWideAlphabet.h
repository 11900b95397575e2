#pragma once

#include <string_view>

namespace folioport::common {

/// The encoding of a Chinese, Japanese or Korean text, also of a few words; empty when it is none.
std::string_view findWideAlphabet(std::string_view bytes);

}  // namespace folioport::common
