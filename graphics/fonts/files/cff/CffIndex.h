#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace folioport::graphics {

/// A numbered list of byte strings in a CFF font, read in place.
class CffIndex {
public:
    /// Nothing when its header is damaged or its data leave the font.
    static std::optional<CffIndex> readIndexHeader(std::string_view font, std::int64_t position);

    int count() const { return count_; }
    /// Where in the font the next structure begins.
    std::int64_t end() const { return end_; }
    /// Nothing for a number that it doesn't have, and for offsets out of order.
    std::optional<std::string_view> indexItem(int number) const;
    /// What a glyph's call adds to the number that it names, when the items are subroutines.
    int subroutineBias() const { return count_ < 1240 ? 107 : count_ < 33900 ? 1131 : 32768; }

private:
    std::string_view offsets_;
    std::string_view data_;
    int count_ = 0;
    int offsetSize_ = 0;
    std::int64_t end_ = 0;
};

}  // namespace folioport::graphics
