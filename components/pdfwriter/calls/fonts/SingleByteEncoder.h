#pragma once

#include <array>
#include <bitset>

#include "components/pdfwriter/calls/fonts/CPdfEncoder.h"
#include "graphics/fonts/tables/encodings.h"

namespace folioport::pdfwriter {

/// One of the encodings that PDF knows by name, with the codes that differ from it.
class SingleByteEncoder : public CPdfEncoder {
public:
    /// The font's own encoding, whatever it is; a code counts as the character of its number.
    static constexpr std::string_view fontSpecific = "FontSpecific";
    static constexpr std::string_view winAnsi = "WinAnsiEncoding";

    /// "FontSpecific", "StandardEncoding", "MacExpertEncoding", "MacRomanEncoding", "WinAnsiEncoding" or a code page,
    /// which is the last with differences. Throws invalidEncoderName for any other name.
    explicit SingleByteEncoder(std::string_view name);

    EncoderType GetType() const override { return EncoderType::singleByte; }
    char32_t GetUnicode(std::uint16_t code) const override { return code < characters_.size() ? characters_[code] : 0; }
    std::string CodeForUnicode(char32_t character) const override;

    /// Once; throws invalidOperation for a second time.
    void SetDifferences(const graphics::Encoding& characters);

    std::string_view baseName() const { return baseName_; }
    bool hasDifferences() const { return hasDifferences_; }
    bool differs(std::uint8_t code) const { return differences_[code]; }

private:
    std::string_view baseName_;
    graphics::Encoding characters_;
    std::bitset<256> differences_;
    bool hasDifferences_ = false;
};

}  // namespace folioport::pdfwriter
