#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace folioport::codec {

/// The codec's block cipher. It is laid out like Blowfish, but combines the words of its boxes and packs its key in
/// ways of its own, on which all stored texts depend. Each block is enciphered for itself.
class CBlowfish {
public:
    static constexpr std::size_t blockSize = 8;

    /// Comes before all else. Throws Failure (E_INVALIDARG) for an empty key.
    void SetKey(std::span<const std::uint8_t> key);

    void EncryptBlock(std::uint32_t& left, std::uint32_t& right) const;
    void DecryptBlock(std::uint32_t& left, std::uint32_t& right) const;

    /// Zeros fill the last block.
    std::string Encrypt(std::string_view bytes) const;
    /// The zeros stay. Nothing when the bytes are no whole blocks.
    std::optional<std::string> Decrypt(std::string_view bytes) const;

private:
    static constexpr std::size_t rounds = 16;
    static constexpr std::size_t boxSize = 256;

    std::uint32_t mix(std::uint32_t half) const;
    template <class RoundKeys>
    void runRounds(std::uint32_t& left, std::uint32_t& right, RoundKeys keys) const;

    std::array<std::uint32_t, rounds + 2> roundKeys_{};
    std::array<std::uint32_t, 4 * boxSize> boxes_{};
};

}  // namespace folioport::codec
