#include "components/codec/CXMLEncoder.h"

#include <openssl/rand.h>

#include "components/codec/base64Text.h"
#include "platform/files/littleEndian.h"
#include "platform/text/utf8.h"

namespace folioport::codec {

CXMLEncoder::CXMLEncoder(const CodecKeys& keys) {
    publicKey_.FromText(keys.publicKey);
    NewSessionKey();
}

bool CXMLEncoder::NewSessionKey() {
    sessionKey_.clear();
    if (publicKey_.modulus().ByteLength() <= sessionKeySize) return false;
    Bytes key(sessionKeySize);
    for (std::uint8_t& byte : key) {
        // Wrapping would lose a zero at the start.
        while (byte == 0) {
            if (RAND_priv_bytes(&byte, 1) != 1) return false;
        }
    }
    cipher_.SetKey(key);
    sessionKey_ = std::move(key);
    return true;
}

std::string CXMLEncoder::Encode(std::string_view text, bool newKey) {
    if (newKey) NewSessionKey();
    if (sessionKey_.empty()) return {};
    std::string bytes;
    for (const char16_t unit : toUtf16(text)) appendNumber(bytes, unit, 2);
    return writeBase64Text(cipher_.Encrypt(bytes));
}

std::optional<Bytes> CXMLEncoder::WrapSessionKey(const CRsaPublicKey& key, std::span<const std::uint8_t> bytes) {
    return raiseBlocks(bytes, key.modulus(), std::bind_front(&CRsaPublicKey::Encrypt, &key));
}

}  // namespace folioport::codec
