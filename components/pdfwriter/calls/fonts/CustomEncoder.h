#pragma once

#include "components/pdfwriter/calls/fonts/CPdfEncoder.h"
#include "components/pdfwriter/fonts/CodeList.h"

namespace folioport::pdfwriter {

/// An encoder that was made for the characters of some texts: a list of one-byte codes.
class CustomEncoder : public CPdfEncoder {
public:
    using CPdfEncoder::CPdfEncoder;

    EncoderType GetType() const override { return EncoderType::custom; }
    char32_t GetUnicode(std::uint16_t code) const override { return codes_.UnicodeOfCode(code); }
    std::string CodeForUnicode(char32_t character) const override {
        const auto code = codes_.CodeOfUnicode(character);
        return code ? std::string(1, *code) : std::string();
    }
    const CodeList* codeList() const override { return &codes_; }
    CodeList* codeList() { return &codes_; }

private:
    CodeList codes_{1};
};

}  // namespace folioport::pdfwriter
