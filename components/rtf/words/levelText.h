#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace folioport::rtf {

/// The "%1.%2)" form of a `\leveltext`. Its bytes are decoded already; the placeholders are control characters, and the
/// first character says how many follow.
std::string levelTextFromRtf(std::string_view text);

/// A "%1.%2)" text in pieces for `\leveltext` and `\levelnumbers`.
struct LevelTextPiece {
    std::string_view text;  // literal text, or nothing
    int level = -1;         // 0 to 8 for a placeholder, which goes out as that byte
};
struct LevelTextForm {
    std::vector<LevelTextPiece> pieces;
    std::size_t length = 0;      // first byte of `\leveltext`: characters in all pieces
    std::vector<int> positions;  // bytes of `\levelnumbers`: places of the placeholders, from 1
};
LevelTextForm levelTextForRtf(std::string_view levelText);

}  // namespace folioport::rtf
