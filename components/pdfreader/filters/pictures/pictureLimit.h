#pragma once

#include <cstdint>

namespace folioport::pdfreader {

/// A picture whose decoder would need more bytes is refused.
constexpr std::int64_t mostPictureMemory = 1 << 30;

}  // namespace folioport::pdfreader
