/*
 * Measures and writes a composite font. Text passes through cmap(), which turns codes into CIDs,
 * and the CIDs give the widths in the descendant face. Writing takes the same CMap, so measured
 * and shown text agree.
 */
#include "components/pdfwriter/calls/fonts/Type0Font.h"

#include <cmath>

#include "components/pdfwriter/calls/fonts/CPdfToUnicode.h"

namespace folioport::pdfwriter {

const CMapEncoder& Type0Font::cmap() const {
    // The cast is unchecked and relies on the constructor's rule about encoders.
    return parts().encoder ? static_cast<const CMapEncoder&>(*parts().encoder) : identity_;
}

int Type0Font::GetFontUnicodeWidth(char32_t character) const {
    return std::lround(descendant_.CIDWidth(cmap().DecodeCID(codeOfCharacter(character)).cid));
}

TextExtent Type0Font::extentOf(std::string_view codes) const {
    TextExtent extent;
    while (!codes.empty()) {
        const auto [cid, length] = cmap().DecodeCID(codes);
        ++extent.characters;
        // Just the one-byte code 32 counts, as PDF applies word spacing to no other; the two-byte
        // code 00 20 is no space here.
        extent.spaces += codes.substr(0, length) == " ";
        extent.width += descendant_.CIDWidth(cid);
        codes.remove_prefix(length);
    }
    extent.words = extent.spaces;
    return extent;
}

void Type0Font::write(FileWriter& file, SharedDescriptors&) const {
    CidFontDef::Codes codes{cmap().write(file), std::nullopt};
    if (parts().toUnicode) codes.toUnicode = parts().toUnicode->cmapText();
    descendant_.writeType0(file, reference(), codes, parts().compression);
}

}  // namespace folioport::pdfwriter
