#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string_view>

#include "components/codec/CVLong.h"

// RSA without padding, as the other programs that read our texts have it. A key whose text was refused stays as it was;
// a new one has the modulus 0.

namespace folioport::codec {

inline constexpr std::size_t sessionKeySize = 40;

/// Wraps session keys.
class CRsaPublicKey {
public:
    /// False for a text without "<>", and for a modulus or exponent of 0.
    bool FromText(std::string_view text);
    const VLong::CVLong& modulus() const { return modulus_; }
    VLong::CVLong Encrypt(const VLong::CVLong& number) const { return ModExp(number, exponent_, modulus_); }

private:
    VLong::CVLong modulus_;
    VLong::CVLong exponent_;
};

/// Unwraps session keys.
class CRsaPrivateKey {
public:
    /// False unless the text has two odd numbers above 1 without a common divisor, and the exponent is odd.
    bool FromText(std::string_view text, std::uint32_t startingExponent);
    const VLong::CVLong& modulus() const { return modulus_; }
    const VLong::CVLong& exponent() const { return exponent_; }
    VLong::CVLong Decrypt(const VLong::CVLong& number) const;

private:
    void Derive(std::uint32_t startingExponent);

    VLong::CVLong modulus_;
    VLong::CVLong exponent_;
    VLong::CVLong p_;
    VLong::CVLong q_;
};

/// Cuts the bytes into numbers below the modulus, highest byte first, and joins what `raise` makes of them. Zeros at
/// the start of a number are lost. Nothing without bytes, and for a modulus that can't hold a session key.
std::optional<Bytes> raiseBlocks(std::span<const std::uint8_t> bytes, const VLong::CVLong& modulus,
                                 const std::function<VLong::CVLong(const VLong::CVLong&)>& raise);

}  // namespace folioport::codec
