#include "components/ciphers/CKwCiphers.h"

#include <memory>

#include <openssl/evp.h>
#include <openssl/rand.h>

#include "platform/object/Failure.h"

namespace folioport {
namespace {

constexpr std::size_t md5Size = 16;

/// Fetched once, since the library would look it up under a lock for every string.
const EVP_CIPHER* chainedAes() {
    static const EVP_CIPHER* const cipher = EVP_CIPHER_fetch(nullptr, "AES-128-CBC", nullptr);
    return cipher;
}

const unsigned char* unsignedBytes(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

unsigned char* unsignedBytes(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

}  // namespace

std::string CKwCiphers::Md5(std::string_view bytes) const {
    std::string digest(md5Size, '\0');
    if (!EVP_Digest(bytes.data(), bytes.size(), unsignedBytes(digest), nullptr, EVP_md5(), nullptr))
        throw Failure(errorUnexpected, "this system offers no MD5");
    return digest;
}

std::string CKwCiphers::DecryptAes(std::string_view key, std::string_view blockBefore, std::string bytes) const {
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int count = 0;
    if (!context ||
        !EVP_DecryptInit_ex2(context.get(), chainedAes(), unsignedBytes(key), unsignedBytes(blockBefore), nullptr) ||
        !EVP_CIPHER_CTX_set_padding(context.get(), 0) ||
        !EVP_DecryptUpdate(context.get(), unsignedBytes(bytes), &count, unsignedBytes(bytes),
                           static_cast<int>(bytes.size()))) {
        throw Failure(errorUnexpected, "this system offers no AES");
    }
    return bytes;
}

std::string CKwCiphers::RandomBytes(std::size_t count) const {
    std::string bytes(count, '\0');
    if (RAND_bytes(unsignedBytes(bytes), static_cast<int>(count)) != 1)
        throw Failure(errorUnexpected, "this system offers no random numbers");
    return bytes;
}

}  // namespace folioport
