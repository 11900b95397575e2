#pragma once

#include <string>

#include "components/codec/CBlowfish.h"
#include "components/codec/CodecKeys.h"
#include "components/codec/rsaKeys.h"

namespace folioport::codec {

/// Deciphers what a CXMLEncoder wrote. Results keep the zeros that filled their last block. Nothing tells a wrong
/// session key: it gives unreadable bytes.
class CXMLDecoder {
public:
    explicit CXMLDecoder(const CodecKeys& keys) { privateKey_.FromText(keys.privateKey, keys.startingExponent); }

    /// Leaves the decoder without a session key when there are no bytes, or the private key isn't sound.
    void SetWrappedSessionKey(std::span<const std::uint8_t> wrapped);

    /// The deciphered bytes. Nothing without a session key, and for a text that is no whole blocks.
    std::optional<std::string> DecodeBuffer(std::string_view base64) const;
    /// The same in place; after a failure the bytes are as they were.
    bool DecodeBytes(std::string& bytes) const;
    /// The deciphered text; empty after a failure.
    std::string Decode(std::string_view base64) const;

    static std::optional<Bytes> UnwrapSessionKey(const CRsaPrivateKey& key, std::span<const std::uint8_t> bytes);

private:
    CRsaPrivateKey privateKey_;
    std::optional<CBlowfish> cipher_;  // with the session key
};

}  // namespace folioport::codec
