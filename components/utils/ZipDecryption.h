#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

namespace folioport::utils {

/// The traditional encryption of zip archives. It protects little, but older archives use it.
class ZipDecryption {
public:
    /// The random bytes before the data of an encrypted entry; the last one tells a right password from most wrong
    /// ones.
    static constexpr std::size_t headerSize = 12;

    explicit ZipDecryption(std::string_view password);

    /// Deciphers the next bytes of an entry in place.
    void decrypt(std::span<char> bytes);

private:
    void update(std::uint8_t byte);

    std::array<std::uint32_t, 3> keys_ = {0x12345678, 0x23456789, 0x34567890};
};

}  // namespace folioport::utils
