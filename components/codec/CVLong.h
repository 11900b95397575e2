#pragma once

#include <compare>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

struct bignum_st;

namespace folioport::codec {

using Bytes = std::vector<std::uint8_t>;

namespace VLong {

/// A signed integer of any size. A division by zero and a missing inverse throw Failure (E_INVALIDARG).
class CVLong {
public:
    CVLong(std::uint32_t word = 0);

    /// Takes the magnitude from base64 text whose first byte is the lowest; the sign stays.
    void FromBase64(std::string_view text);
    std::size_t ByteLength() const;
    /// The magnitude, its highest byte first; nothing for zero.
    Bytes ToBytes() const;

    /// -1, 0 or 1.
    int Compare(const CVLong& other) const;
    bool operator==(const CVLong& other) const { return Compare(other) == 0; }
    std::strong_ordering operator<=>(const CVLong& other) const { return Compare(other) <=> 0; }

    CVLong& operator+=(const CVLong& other) { return *this = *this + other; }
    CVLong& operator-=(const CVLong& other) { return *this = *this - other; }

    friend CVLong operator+(const CVLong& a, const CVLong& b);
    friend CVLong operator-(const CVLong& a, const CVLong& b);
    friend CVLong operator*(const CVLong& a, const CVLong& b);
    /// Rounds towards zero.
    friend CVLong operator/(const CVLong& a, const CVLong& b);
    /// The remainder of the magnitudes, with the sign of `b`.
    friend CVLong operator%(const CVLong& a, const CVLong& b);
    friend CVLong Gcd(const CVLong& a, const CVLong& b);
    friend CVLong ModInverse(const CVLong& x, const CVLong& modulus);
    friend CVLong ModExp(const CVLong& x, const CVLong& exponent, const CVLong& modulus);

private:
    bignum_st* get() const { return number_.get(); }

    std::shared_ptr<bignum_st> number_;  // copies share it, so it is written only while it is new
};

CVLong Gcd(const CVLong& a, const CVLong& b);
CVLong ModInverse(const CVLong& x, const CVLong& modulus);
CVLong ModExp(const CVLong& x, const CVLong& exponent, const CVLong& modulus);

}  // namespace VLong
}  // namespace folioport::codec
