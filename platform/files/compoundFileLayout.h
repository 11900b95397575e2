#pragma once

#include <cstdint>

namespace folioport::compound {

inline constexpr std::uint32_t miniSectorSize = 64;
inline constexpr std::uint32_t miniStreamLimit = 4096;    // shorter streams lie in the mini stream
inline constexpr std::uint32_t headerTableSectors = 109;  // so many sectors of the table are listed in the header

inline constexpr std::uint32_t endOfChain = 0xFFFFFFFE;

// What a row of the directory describes
inline constexpr char storageType = 1;
inline constexpr char streamType = 2;
inline constexpr char rootType = 5;

}  // namespace folioport::compound
