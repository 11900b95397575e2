#pragma once

#include <array>
#include <optional>
#include <vector>

#include "components/pdfwriter/calls/fonts/CPdfFont.h"

namespace folioport::pdfwriter {

class CodeList;
class SingleByteEncoder;

/// A font of one-byte codes. By itself it is an outside font: one without a program, whose widths are those that it was
/// given.
class SimpleFont : public CPdfFont {
public:
    SimpleFont(const CPdfFontDef& definition, Parts parts);

    /// These take the place of the font's own widths; other codes have none. Those beyond code 255 are dropped.
    void setWidths(std::uint8_t firstCode, std::vector<double> widths);

    bool isBlank(std::uint8_t code) const override;
    void write(FileWriter& file, SharedDescriptors& descriptors) const override;

protected:
    /// The list that gives the codes: that of a custom encoder, else that of the ToUnicode object. Null without one.
    const CodeList* codeList() const { return codeList_; }
    char32_t characterOf(std::uint8_t code) const;
    /// Whether the code means whatever the font's own encoding has there.
    bool isOwnCode(std::uint8_t code) const;
    bool hasDifferences() const;

    /// Empty when the character has no code.
    virtual std::string findCode(char32_t character) const;
    virtual std::string subtype() const { return "Type1"; }
    virtual std::string baseFont() const { return definition().faceName(); }
    virtual int ownWidth(std::uint8_t) const { return 0; }
    virtual bool writesOwnWidths() const { return false; }
    /// Nothing for the font's own encoding.
    virtual std::optional<CPdfObject> encoding() const;
    virtual std::string glyphName(char32_t character) const;
    virtual void addDescriptor(CPdfDict& font, FileWriter& file, SharedDescriptors& descriptors) const;
    /// Writes the program too, when there is one.
    virtual CPdfDict makeDescriptor(FileWriter&) const { return definition().descriptor().dictionary(baseFont()); }

private:
    struct GivenWidths {
        std::uint8_t firstCode;
        std::vector<double> widths;
    };

    std::string codeOfCharacter(char32_t character) const override;
    TextExtent extentOf(std::string_view codes) const override;
    TextFit fit(std::string_view codes, double width, const TextSpacing& spacing, bool wordWrap) const override;
    double widthOf(std::uint8_t code) const;
    void addWidths(CPdfDict& font) const;
    CPdfArray differences() const;

    const CodeList* codeList_;
    const SingleByteEncoder* singleByteEncoder_;  // null with a code list
    std::optional<GivenWidths> givenWidths_;
    mutable std::array<std::optional<int>, 256> ownWidths_;
};

}  // namespace folioport::pdfwriter
