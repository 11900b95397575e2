#include "components/codec/CBlowfish.h"

#include <algorithm>
#include <utility>

#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"

namespace folioport::codec {
namespace {

#include "cipherWords.inc"

template <class Cipher>
std::string eachBlock(std::string_view bytes, Cipher cipher) {
    std::string result;
    result.reserve(bytes.size() + CBlowfish::blockSize);
    for (std::size_t at = 0; at < bytes.size(); at += CBlowfish::blockSize) {
        std::uint32_t left = numberAt(bytes, at), right = numberAt(bytes, at + 4);
        cipher(left, right);
        appendNumber(result, left);
        appendNumber(result, right);
    }
    return result;
}

}  // namespace

void CBlowfish::SetKey(std::span<const std::uint8_t> key) {
    if (key.empty()) throw Failure(E_INVALIDARG, "the cipher's key is empty");
    const auto keyByte = [key](std::size_t index) -> std::uint32_t { return key[index % key.size()]; };
    for (std::size_t word = 0; word < roundKeys_.size(); ++word) {
        const std::size_t at = 4 * word;
        // The second and the third byte do share their bits.
        roundKeys_[word] =
            wordsOfPi[word] ^ (keyByte(at) << 24 | (keyByte(at + 1) | keyByte(at + 2)) << 16 | keyByte(at + 3));
    }
    std::copy_n(wordsOfPi + roundKeys_.size(), boxes_.size(), boxes_.begin());

    std::uint32_t left = 0, right = 0;
    const auto scramble = [&](std::span<std::uint32_t> words) {
        for (std::size_t word = 0; word < words.size(); word += 2) {
            EncryptBlock(left, right);
            words[word] = left;
            words[word + 1] = right;
        }
    };
    scramble(roundKeys_);
    scramble(boxes_);
}

std::uint32_t CBlowfish::mix(std::uint32_t half) const {
    const auto box = [&](int number) { return boxes_[number * boxSize + (half >> (24 - 8 * number) & 0xFF)]; };
    return (box(0) + box(1)) ^ (box(2) + box(3));
}

template <class RoundKeys>
void CBlowfish::runRounds(std::uint32_t& left, std::uint32_t& right, RoundKeys keys) const {
    for (std::size_t round = 0; round < rounds; ++round) {
        left ^= keys[round];
        right ^= mix(left);
        std::swap(left, right);
    }
    std::swap(left, right);
    right ^= keys[rounds];
    left ^= keys[rounds + 1];
}

void CBlowfish::EncryptBlock(std::uint32_t& left, std::uint32_t& right) const {
    runRounds(left, right, roundKeys_.begin());
}

void CBlowfish::DecryptBlock(std::uint32_t& left, std::uint32_t& right) const {
    runRounds(left, right, roundKeys_.rbegin());
}

std::string CBlowfish::Encrypt(std::string_view bytes) const {
    return eachBlock(bytes, [this](std::uint32_t& left, std::uint32_t& right) { EncryptBlock(left, right); });
}

std::optional<std::string> CBlowfish::Decrypt(std::string_view bytes) const {
    if (bytes.size() % blockSize != 0) return std::nullopt;
    return eachBlock(bytes, [this](std::uint32_t& left, std::uint32_t& right) { DecryptBlock(left, right); });
}

}  // namespace folioport::codec
