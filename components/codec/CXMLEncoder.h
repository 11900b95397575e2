#pragma once

#include <string>

#include "components/codec/CBlowfish.h"
#include "components/codec/CodecKeys.h"
#include "components/codec/rsaKeys.h"

namespace folioport::codec {

/// Enciphers texts under a random session key, which travels apart from them, wrapped with the public key. Without a
/// sound public key it has no session key, and every result is empty.
class CXMLEncoder {
public:
    explicit CXMLEncoder(const CodecKeys& keys);

    bool NewSessionKey();
    /// The text as UTF-16, enciphered, in base64.
    std::string Encode(std::string_view text, bool newKey);
    /// The key of the texts since the last new one.
    std::optional<Bytes> GetWrappedSessionKey() const { return WrapSessionKey(publicKey_, sessionKey_); }

    static std::optional<Bytes> WrapSessionKey(const CRsaPublicKey& key, std::span<const std::uint8_t> bytes);

private:
    CRsaPublicKey publicKey_;
    Bytes sessionKey_;
    CBlowfish cipher_;
};

}  // namespace folioport::codec
