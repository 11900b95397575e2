#include "components/codec/ResourceContainer.h"

#include "components/codec/CXMLDecoder.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/littleEndian.h"
#include "platform/text/utf8.h"

namespace folioport::codec {

std::optional<ResourceContainer> ResourceContainer::split(std::string_view bytes) {
    constexpr std::size_t lengthSize = 4;
    const std::uint64_t keySize = numberAt(bytes, 0);
    if (keySize < 2 || lengthSize + keySize >= bytes.size()) return std::nullopt;
    bytes.remove_prefix(lengthSize);

    const std::size_t head = keySize / 2, tail = keySize - head;
    Bytes key(bytes.begin(), bytes.begin() + head);
    key.insert(key.end(), bytes.end() - tail, bytes.end());
    return ResourceContainer{std::move(key), bytes.substr(head, bytes.size() - keySize)};
}

std::optional<std::string> ResourceContainer::payload(const CodecKeys& keys) const {
    CXMLDecoder decoder(keys);
    decoder.SetWrappedSessionKey(wrappedKey);
    const auto bytes = decoder.DecodeBuffer(body);
    return bytes && !bytes->empty() ? bytes : std::nullopt;
}

std::optional<std::string> ResourceContainer::text(const CodecKeys& keys) const {
    const auto bytes = payload(keys);
    return bytes ? std::optional(fromUtf16(utf16Units(*bytes))) : std::nullopt;
}

bool ResourceContainer::save(const CodecKeys& keys, const std::filesystem::path& file) const {
    const auto bytes = payload(keys);
    if (!bytes) return false;
    replaceFile(file, *bytes);
    return true;
}

}  // namespace folioport::codec
