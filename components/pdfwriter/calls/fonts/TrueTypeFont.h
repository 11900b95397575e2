#pragma once

#include "components/pdfwriter/calls/fonts/SimpleFont.h"
#include "components/pdfwriter/fonts/FontProgram.h"
#include "components/pdfwriter/fonts/TrueTypeFontDef.h"

namespace folioport::pdfwriter {

/// A simple font over a TrueType or OpenType face. With a code list, TrueType outlines are embedded as a subset for
/// just that list; all other fonts share the whole program.
class TrueTypeFont : public SimpleFont {
public:
    TrueTypeFont(const TrueTypeFontDef& definition, Parts parts)
        : SimpleFont(definition, parts), trueType_(definition) {}

private:
    bool isSubset() const { return codeList() && trueType_.isEmbedded() && !trueType_.file().isOpenTypeCff(); }
    std::vector<std::uint16_t> glyphsOfCodes() const;

    std::string subtype() const override { return trueType_.file().isOpenTypeCff() ? "Type1" : "TrueType"; }
    std::string baseFont() const override;
    int ownWidth(std::uint8_t code) const override { return trueType_.UnicodeWidth(characterOf(code)); }
    bool writesOwnWidths() const override { return true; }
    std::optional<CPdfObject> encoding() const override;
    std::string glyphName(char32_t character) const override;
    void addDescriptor(CPdfDict& font, FileWriter& file, SharedDescriptors& descriptors) const override;
    CPdfDict makeDescriptor(FileWriter& file) const override;
    FontProgram WriteTrueTypeProgram() const;

    const TrueTypeFontDef& trueType_;
};

}  // namespace folioport::pdfwriter
