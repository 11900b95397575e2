#include "components/pdfreader/file/security/DecryptStream.h"

#include <array>
#include <utility>

#include <openssl/evp.h>

namespace folioport::pdfreader {
namespace {

constexpr std::size_t aesBlockSize = 16;
constexpr std::size_t decryptedAtOnce = 1024 * aesBlockSize;

/// Fetched once, since the library would look it up under a lock for every string.
const EVP_CIPHER* chainedAes() {
    static const EVP_CIPHER* const cipher = EVP_CIPHER_fetch(nullptr, "AES-128-CBC", nullptr);
    return cipher;
}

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
    return bytesOf(plain_);
}

void DecryptStream::reset() {
    rc4_.reset();
    aes_.reset();
    lastAesBlock_.clear();
}

std::string DecryptStream::decryptRc4() {
    if (!rc4_) rc4_.emplace(key_);
    return rc4_->crypt(source().readAll(decryptedAtOnce));
}

std::string DecryptStream::decryptAes() {
    if (!aes_ && !startAes()) return {};
    std::string bytes = source().readAll(decryptedAtOnce);
    const bool isLast = bytes.size() < decryptedAtOnce;
    bytes.resize(bytes.size() - bytes.size() % aesBlockSize);
    auto* data = reinterpret_cast<unsigned char*>(bytes.data());
    int count = 0;
    EVP_DecryptUpdate(aes_.get(), data, &count, data, static_cast<int>(bytes.size()));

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
}

bool DecryptStream::startAes() {
    std::array<std::uint8_t, aesBlockSize> chainStart;
    if (source().read(chainStart) < aesBlockSize) return false;
    key_.resize(aesBlockSize);
    aes_.reset(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    if (aes_ && EVP_DecryptInit_ex2(aes_.get(), chainedAes(), bytesOf(key_).data(), chainStart.data(), nullptr)) {
        return EVP_CIPHER_CTX_set_padding(aes_.get(), 0);
    }
    markFailed();
    return false;
}

}  // namespace folioport::pdfreader
