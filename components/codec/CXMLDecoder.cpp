#include "components/codec/CXMLDecoder.h"

#include "components/codec/base64Text.h"
#include "platform/files/littleEndian.h"
#include "platform/text/utf8.h"

namespace folioport::codec {

void CXMLDecoder::SetWrappedSessionKey(std::span<const std::uint8_t> wrapped) {
    cipher_.reset();
    const auto key = UnwrapSessionKey(privateKey_, wrapped);
    if (key && !key->empty()) cipher_.emplace().SetKey(*key);
}

std::optional<std::string> CXMLDecoder::DecodeBuffer(std::string_view base64) const {
    return cipher_ ? cipher_->Decrypt(readBase64Text(base64)) : std::nullopt;
}

bool CXMLDecoder::DecodeBytes(std::string& bytes) const {
    auto deciphered = DecodeBuffer(bytes);
    if (deciphered) bytes = std::move(*deciphered);
    return deciphered.has_value();
}

std::string CXMLDecoder::Decode(std::string_view base64) const {
    return fromUtf16(utf16Units(DecodeBuffer(base64).value_or("")));
}

std::optional<Bytes> CXMLDecoder::UnwrapSessionKey(const CRsaPrivateKey& key, std::span<const std::uint8_t> bytes) {
    return raiseBlocks(bytes, key.modulus(), std::bind_front(&CRsaPrivateKey::Decrypt, &key));
}

}  // namespace folioport::codec
