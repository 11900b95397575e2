#pragma once

#include "components/pdfwriter/calls/fonts/CMapEncoder.h"
#include "components/pdfwriter/calls/fonts/CPdfFont.h"
#include "components/pdfwriter/fonts/CidFontDef.h"

namespace folioport::pdfwriter {

/// A composite font: a CMap from codes to CIDs over one CID-keyed face. Without an encoder each two bytes are a CID.
class Type0Font : public CPdfFont {
public:
    /// An encoder among the parts is a CMapEncoder.
    Type0Font(const CidFontDef& definition, Parts parts) : CPdfFont(definition, parts), descendant_(definition) {}

    bool isComposite() const override { return true; }
    int GetFontUnicodeWidth(char32_t character) const override;
    void write(FileWriter& file, SharedDescriptors&) const override;

private:
    std::string codeOfCharacter(char32_t character) const override { return cmap().CodeForUnicode(character); }
    TextExtent extentOf(std::string_view codes) const override;
    const CMapEncoder& cmap() const;

    const CidFontDef& descendant_;
    CMapEncoder identity_{"Identity-H"};
};

}  // namespace folioport::pdfwriter
