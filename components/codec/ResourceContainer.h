#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "components/codec/CVLong.h"
#include "components/codec/CodecKeys.h"

namespace folioport::codec {

/// An enciphered resource with its own session key: the length of the wrapped key in four bytes, the first half of that
/// key, the body, the rest of the key.
struct ResourceContainer {
    Bytes wrappedKey;
    std::string_view body;  // base64

    /// Nothing without a body, or with a key of less than two bytes.
    static std::optional<ResourceContainer> split(std::string_view bytes);

    /// Nothing when the body can't be deciphered. The zeros that filled its last block stay.
    std::optional<std::string> payload(const CodecKeys& keys) const;
    /// For a payload that a CXMLEncoder wrote.
    std::optional<std::string> text(const CodecKeys& keys) const;
    /// False, and no file, without a payload. Throws Failure when the file can't be written.
    bool save(const CodecKeys& keys, const std::filesystem::path& file) const;
};

}  // namespace folioport::codec
