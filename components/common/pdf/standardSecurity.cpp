#include "components/common/pdf/standardSecurity.h"

#include "components/common/pdf/Rc4.h"
#include "components/common/pdf/pdfDocEncoding.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"

namespace folioport::pdf {

namespace {

constexpr std::size_t entrySize = 32;
constexpr int digestRounds = 50;
constexpr int cipherRounds = 20;
constexpr std::string_view passwordPadding(
    "\x28\xBF\x4E\x5E\x4E\x75\x8A\x41\x64\x00\x4E\x56\xFF\xFA\x01\x08"
    "\x2E\x2E\x00\xB6\xD0\x68\x3E\x80\x2F\x0C\xA9\xFE\x64\x53\x69\x7A",
    entrySize);

std::string padded(std::string_view password) {
    return std::string(password).append(passwordPadding).substr(0, entrySize);
}

std::string keyFrom(const Security& security, std::string_view bytes) {
    const Ref<IKwCiphers> tools = ciphers();
    std::string key = tools->Md5(bytes).substr(0, security.keyLength);
    for (int round = 0; security.revision >= 3 && round < digestRounds; ++round) {
        key = tools->Md5(key).substr(0, security.keyLength);
    }
    return key;
}

/// Each round only adds a stream of bits, so their order doesn't matter and this is its own inverse.
std::string cryptInRounds(const Security& security, std::string_view key, std::string bytes) {
    const int rounds = security.revision >= 3 ? cipherRounds : 1;
    for (int round = 0; round < rounds; ++round) {
        std::string roundKey(key);
        for (char& byte : roundKey) byte ^= round;
        bytes = Rc4(roundKey).crypt(bytes);
    }
    return bytes;
}

}  // namespace

Ref<IKwCiphers> ciphers() {
    constexpr std::string_view className = "CKwCiphers";
    auto ciphers = create<IKwCiphers>(className);
    if (!ciphers) throw Failure(errorUnexpected, whyNotCreated(className, "the component CKwCiphers is missing"));
    return ciphers;
}

std::string passwordBytes(std::string_view utf8) { return toPdfDocEncoding(utf8).value_or(std::string(utf8)); }

std::string ownerEntry(const Security& security, std::string_view ownerPassword, std::string_view userPassword) {
    return cryptInRounds(security, keyFrom(security, padded(ownerPassword)), padded(userPassword));
}

std::string userPasswordIn(const Security& security, std::string_view ownerEntry, std::string_view ownerPassword) {
    return pdf::ownerEntry(security, ownerPassword, ownerEntry);
}

std::string fileKey(const Security& security, std::string_view ownerEntry, std::string_view userPassword) {
    std::string bytes = padded(userPassword).append(ownerEntry.substr(0, entrySize));
    appendNumber(bytes, security.permissions);
    bytes += security.identifier;
    if (security.revision >= 4 && !security.encryptsMetadata) appendNumber(bytes, UINT32_MAX);
    return keyFrom(security, bytes);
}

std::string userEntry(const Security& security, std::string_view fileKey) {
    const std::string padding(passwordPadding);
    std::string entry = cryptInRounds(security, fileKey,
                                      security.revision >= 3 ? ciphers()->Md5(padding + security.identifier) : padding);
    entry.resize(entrySize);
    return entry;
}

std::string objectKey(std::string_view fileKey, std::uint32_t number, std::uint16_t generation, Cipher cipher) {
    std::string bytes(fileKey);
    appendNumber(bytes, number, 3);
    appendNumber(bytes, generation, 2);
    const std::size_t length = bytes.size();
    if (cipher == Cipher::aes) bytes += "sAlT";
    return ciphers()->Md5(bytes).substr(0, length);
}

}  // namespace folioport::pdf
