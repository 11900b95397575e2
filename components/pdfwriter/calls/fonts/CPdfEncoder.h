#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace folioport::pdfwriter {

class CodeList;

/// The numbers are those that IPDFWriter answers; no encoder is `multiByte` or `invalid`.
enum class EncoderType : std::int32_t { singleByte = 0, multiByte = 1, cmap = 2, invalid = 4, custom = 5 };
enum class ByteType : std::int32_t { single = 0, invalid = 3 };

/// Turns characters into the codes that a font shows, and codes back into characters.
class CPdfEncoder {
public:
    explicit CPdfEncoder(std::string name) : name_(std::move(name)) {}
    virtual ~CPdfEncoder() = default;

    const std::string& name() const { return name_; }
    virtual EncoderType GetType() const = 0;
    /// Only a multi-byte encoder would answer anything else.
    ByteType GetByteType() const { return ByteType::single; }
    std::int32_t GetWritingMode() const { return 0; }

    /// 0 for a code without a character.
    virtual char32_t GetUnicode(std::uint16_t code) const = 0;
    /// The bytes of the character's code; empty when it has none.
    virtual std::string CodeForUnicode(char32_t character) const = 0;
    /// Nothing when a character has no code.
    std::optional<std::string> TryEncodeText(std::string_view text) const;

    /// Of a custom encoder.
    virtual const CodeList* codeList() const { return nullptr; }

private:
    std::string name_;
};

}  // namespace folioport::pdfwriter
