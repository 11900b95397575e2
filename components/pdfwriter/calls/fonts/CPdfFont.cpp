/*
 * Does what all fonts share and leaves the rest to private virtual methods: encode() splits a text
 * and passes each character to codeOfCharacter(), while the measuring calls check the length
 * before extentOf() or fit() runs. Derived classes override only those hooks, so they need no
 * length check of their own.
 */
#include "components/pdfwriter/calls/fonts/CPdfFont.h"

#include "components/pdfwriter/calls/fonts/CPdfEncoder.h"
#include "components/pdfwriter/calls/fonts/CPdfToUnicode.h"
#include "components/pdfwriter/file/CPdfError.h"
#include "platform/text/utf8.h"

namespace folioport::pdfwriter {

std::string CPdfFont::EncoderName() const { return parts_.encoder ? parts_.encoder->name() : std::string(); }

std::string CPdfFont::ToUnicodeName() const { return parts_.toUnicode ? parts_.toUnicode->name() : std::string(); }

std::string CPdfFont::encode(std::string_view text) const {
    constexpr char32_t standInForNull = 0xFFFE;
    std::string codes;
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        codes += codeOfCharacter(character == standInForNull ? 0 : character);
    }
    return codes;
}

TextExtent CPdfFont::TextWidth(std::string_view codes) const {
    // A text of exactly 65,535 bytes still passes.
    require(codes.size() <= longestText, CPdfError::stringOutOfRange);
    return extentOf(codes);
}

TextFit CPdfFont::MeasureText(std::string_view codes, double width, const TextSpacing& spacing, bool wordWrap) const {
    require(codes.size() <= longestText, CPdfError::stringOutOfRange);
    return fit(codes, width, spacing, wordWrap);
}

}  // namespace folioport::pdfwriter
