#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

/// The container of TrueType and OpenType fonts: a directory and its tables.
namespace folioport::graphics::sfnt {

inline constexpr std::string_view trueTypeVersion{"\0\1\0\0", 4};
inline constexpr std::string_view cffVersion = "OTTO";

inline constexpr int headerSize = 12;
inline constexpr int tableRecordSize = 16;

// Where the fields lie in their tables.
inline constexpr int headCheckSumAdjustment = 8;
inline constexpr int headUnitsPerEm = 18;
inline constexpr int headBox = 36;
inline constexpr int headLocaFormat = 50;
inline constexpr int headSize = 54;
inline constexpr int hheaMetricCount = 34;
inline constexpr int hheaSize = 36;
inline constexpr int maxpGlyphCount = 4;
inline constexpr int maxpMinimumSize = 6;
inline constexpr int postHeaderSize = 32;

/// The bytes of each table, by its tag of four characters.
using Tables = std::map<std::string, std::string, std::less<>>;

/// The sum of the 32-bit words; zeros complete the last.
std::uint32_t tableChecksum(std::string_view bytes);

/// A font file of these tables, with all checksums right. "head" must be among them.
std::string assemble(std::string_view version, Tables tables);

}  // namespace folioport::graphics::sfnt
