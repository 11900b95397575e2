#pragma once

#include <cstdint>

namespace folioport::compound {

inline constexpr std::uint32_t miniSectorSize = 64;
inline constexpr std::uint32_t miniStreamLimit = 4096;    // shorter streams lie in the mini stream
inline constexpr std::uint32_t headerTableSectors = 109;  // so many sectors of the table are listed in the header

}  // namespace folioport::compound
