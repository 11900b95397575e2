#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace folioport::pdf {

/// The stream cipher of protected PDF files. Enciphering and deciphering are the same.
class Rc4 {
public:
    /// The key isn't empty.
    explicit Rc4(std::string_view key);

    /// Goes on where the last call ended.
    std::string crypt(std::string_view bytes);

private:
    std::array<std::uint8_t, 256> permutation_;
    std::uint8_t first_ = 0;
    std::uint8_t second_ = 0;
};

}  // namespace folioport::pdf
