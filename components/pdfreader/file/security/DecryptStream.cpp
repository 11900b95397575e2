/*
 * Hands out the decrypted source piece by piece, up to 16,384 bytes at a time, where an empty
 * piece is the end. RC4 carries its cipher state from piece to piece; AES carries the last
 * enciphered block, which the next piece is chained to, and holds back the last plain block. reset
 * drops all three, so that reading can start over.
 */
#include "components/pdfreader/file/security/DecryptStream.h"

#include <utility>

#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t aesBlockSize = 16;
constexpr std::size_t decryptedAtOnce = 1024 * aesBlockSize;

}  // namespace

DecryptStream::DecryptStream(std::unique_ptr<Stream> source, pdf::Cipher cipher, std::string objectKey)
    : FilterStream(std::move(source)), cipher_(cipher), key_(std::move(objectKey)) {}

Bytes DecryptStream::nextBlock() {
    if (key_.empty()) {
        markFailed();
        return {};
    }
    std::string plain = cipher_ == pdf::Cipher::rc4 ? decryptRc4() : decryptAes();
    if (plain.empty()) return {};
    plain_ = std::move(plain);
    // The bytes lie in plain_ and hold until the next block replaces them.
    return bytesOf(plain_);
}

void DecryptStream::reset() {
    rc4_.reset();
    encipheredAesBlock_.clear();
    lastAesBlock_.clear();
}

std::string DecryptStream::decryptRc4() {
    if (!rc4_) rc4_.emplace(key_);
    return rc4_->crypt(source().readAll(decryptedAtOnce));
}

std::string DecryptStream::decryptAes() try {
    // The first 16 bytes start the chain and give no text.
    if (encipheredAesBlock_.empty()) encipheredAesBlock_ = source().readAll(aesBlockSize);
    key_.resize(aesBlockSize);
    std::string bytes = source().readAll(decryptedAtOnce);
    const bool isLast = bytes.size() < decryptedAtOnce;
    bytes.resize(bytes.size() - bytes.size() % aesBlockSize);
    if (!bytes.empty()) {
        const std::string before = std::exchange(encipheredAesBlock_, bytes.substr(bytes.size() - aesBlockSize));
        bytes = pdf::ciphers()->DecryptAes(key_, before, std::move(bytes));
    }

    // If exactly 16,384 bytes follow the first block, round one gives 16,368 of them; round two
    // reads nothing, and takes the padding off the 16 held back.
    std::string plain = std::exchange(lastAesBlock_, {}) + bytes;
    if (plain.empty()) return plain;
    const std::size_t padding = static_cast<unsigned char>(plain.back());
    if (!isLast) {
        lastAesBlock_ = plain.substr(plain.size() - aesBlockSize);
        plain.resize(plain.size() - aesBlockSize);
    } else if (padding <= aesBlockSize) {
        plain.resize(plain.size() - padding);
    }
    return plain;
} catch (const Failure&) {
    markFailed();
    return {};
}

}  // namespace folioport::pdfreader
