#pragma once

#include "components/pdfwriter/calls/fonts/SimpleFont.h"
#include "components/pdfwriter/calls/fonts/Type1FontDef.h"

namespace folioport::pdfwriter {

/// A simple font over a standard font or an AFM file; viewers find its glyphs by their names.
class Type1Font : public SimpleFont {
public:
    Type1Font(const Type1FontDef& definition, Parts parts) : SimpleFont(definition, parts), type1_(definition) {}

private:
    std::string findCode(char32_t character) const override;
    int ownWidth(std::uint8_t code) const override;
    bool writesOwnWidths() const override { return !type1_.isStandard() || hasDifferences(); }
    std::string glyphName(char32_t character) const override;
    void addDescriptor(CPdfDict& font, FileWriter& file, SharedDescriptors& descriptors) const override;
    CPdfDict makeDescriptor(FileWriter& file) const override;

    const Type1FontDef& type1_;
};

}  // namespace folioport::pdfwriter
