/*
 * Puts together unsigned numbers of up to four bytes from a byte string that it doesn't own, in
 * either byte order.
 */
#pragma once

#include <cstdint>
#include <string_view>

namespace folioport::graphics {

/// Reads numbers at any place of a file; outside it they are 0.
class Numbers {
public:
    Numbers(std::string_view bytes, bool lowestFirst) : bytes_(bytes), lowestFirst_(lowestFirst) {}

    std::uint32_t read(std::uint64_t position, int size) const {
        // A number that is partly outside is 0 as a whole: in 4 bytes, two(3) gives 0.
        if (position + size > bytes_.size()) return 0;
        std::uint32_t number = 0;
        for (int index = 0; index < size; ++index) {
            // The highest byte goes first: 01 02 gives 0x0102, or 0x0201 with lowestFirst_.
            const auto byte = static_cast<unsigned char>(bytes_[position + (lowestFirst_ ? size - 1 - index : index)]);
            number = number << 8 | byte;
        }
        return number;
    }
    std::uint32_t two(std::uint64_t position) const { return read(position, 2); }
    std::uint32_t four(std::uint64_t position) const { return read(position, 4); }

private:
    std::string_view bytes_;
    bool lowestFirst_;
};

}  // namespace folioport::graphics
