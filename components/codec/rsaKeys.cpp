#include "components/codec/rsaKeys.h"

#include <utility>

namespace folioport::codec {

using VLong::CVLong;

namespace {

/// Two zeros for a text that is no key.
std::pair<CVLong, CVLong> numbersOf(std::string_view text) {
    constexpr std::string_view separator = "<>";
    std::pair<CVLong, CVLong> numbers;
    if (const std::size_t at = text.find(separator); at != std::string_view::npos) {
        numbers.first.FromBase64(text.substr(0, at));
        numbers.second.FromBase64(text.substr(at + separator.size()));
    }
    return numbers;
}

bool isOddAboveOne(const CVLong& number) { return number > 1 && number % 2 == 1; }

}  // namespace

bool CRsaPublicKey::FromText(std::string_view text) {
    const auto [modulus, exponent] = numbersOf(text);
    if (modulus == 0 || exponent == 0) return false;
    modulus_ = modulus;
    exponent_ = exponent;
    return true;
}

bool CRsaPrivateKey::FromText(std::string_view text, std::uint32_t startingExponent) {
    const auto [p, q] = numbersOf(text);
    if (!isOddAboveOne(p) || !isOddAboveOne(q) || Gcd(p, q) != 1 || startingExponent % 2 == 0) return false;
    p_ = p;
    q_ = q;
    Derive(startingExponent);
    return true;
}

void CRsaPrivateKey::Derive(std::uint32_t startingExponent) {
    modulus_ = p_ * q_;
    exponent_ = startingExponent;
    while (Gcd(p_ - 1, exponent_) != 1 || Gcd(q_ - 1, exponent_) != 1) exponent_ += 2;
}

// Modulo each prime, and then put together by Garner's formula.
CVLong CRsaPrivateKey::Decrypt(const CVLong& number) const {
    const CVLong secret = ModInverse(exponent_, (p_ - 1) * (q_ - 1));
    const CVLong moduloP = ModExp(number % p_, secret % (p_ - 1), p_);
    const CVLong moduloQ = ModExp(number % q_, secret % (q_ - 1), q_);
    const CVLong difference = moduloQ + q_ - moduloP % q_;  // never negative, whichever prime is larger
    return moduloP + p_ * (difference * ModInverse(p_, q_) % q_);
}

std::optional<Bytes> raiseBlocks(std::span<const std::uint8_t> bytes, const CVLong& modulus,
                                 const std::function<CVLong(const CVLong&)>& raise) {
    if (bytes.empty() || modulus.ByteLength() <= sessionKeySize) return std::nullopt;
    Bytes result;
    while (!bytes.empty()) {
        CVLong block;
        for (; !bytes.empty(); bytes = bytes.subspan(1)) {
            const CVLong longer = block * 256 + bytes.front();
            if (longer >= modulus) break;
            block = longer;
        }
        const Bytes raised = raise(block).ToBytes();
        result.insert(result.end(), raised.begin(), raised.end());
    }
    return result;
}

}  // namespace folioport::codec
