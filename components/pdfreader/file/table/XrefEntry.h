#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

namespace folioport::pdfreader {

enum XrefEntryType : std::uint8_t { entryFree, entryUncompressed, entryCompressed };

inline constexpr std::int32_t largestObjectNumber = 8'388'607;

/// Of all sections or object streams of a file together. However well it is packed, an object takes more than a byte.
constexpr std::size_t mostXrefEntries(std::int64_t fileSize) {
    constexpr std::int64_t spare = 1 << 16;  // for free entries, which take next to nothing
    return std::min<std::int64_t>(spare + fileSize, largestObjectNumber + 1);
}

/// Where an object is.
struct XrefEntry {
    std::int32_t number = 0;
    XrefEntryType type = entryFree;
    std::int32_t generation = 0;
    std::int32_t index = 0;   // within its object stream
    std::int64_t offset = 0;  // from the header on, or the number of its object stream
};

/// Sorts by number, and keeps for each the entry that came first.
void keepFirstEntries(std::vector<XrefEntry>& entries);

/// In entries that are sorted so; null when there is none.
const XrefEntry* findEntry(const std::vector<XrefEntry>& entries, std::int32_t number);

}  // namespace folioport::pdfreader
