/*
 * Measures text in a composite font and writes the font's dictionary. Each measurement goes from
 * codes through the CMap to CIDs, and from these to the descendant's widths.
 */
#include "components/pdfwriter/fonts/resources/Type0Font.h"

#include <cmath>

#include "components/pdfwriter/file/FileWriter.h"
#include "components/pdfwriter/fonts/codes/CPdfToUnicode.h"

namespace folioport::pdfwriter {

const CMapEncoder& Type0Font::cmap() const {
    // Without an encoder of its own the font falls back on the identity CMap, for measuring and
    // writing alike.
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
        // Only the one-byte code 32 counts, as PDF's word spacing applies to no other; a two-byte
        // code that ends in 32 doesn't match.
        extent.spaces += codes.substr(0, length) == " ";
        extent.width += descendant_.CIDWidth(cid);
        // Each decoding must take at least one byte, or the loop wouldn't end.
        codes.remove_prefix(length);
    }
    extent.words = extent.spaces;
    return extent;
}

void Type0Font::write(FileWriter& file) const {
    CPdfDict font{{"Type", Name{"Font"}},
                  {"Subtype", Name{"Type0"}},
                  {"BaseFont", Name{descendant_.faceName()}},
                  {"Encoding", cmap().write(file)},
                  {"DescendantFonts", CPdfArray{descendant_.write(file, parts().compression)}}};
    if (parts().toUnicode) font.Add("ToUnicode", file.addStream({}, parts().toUnicode->cmapText(), Compression::flate));
    // The font goes under its reserved reference, after the parts that it refers to.
    file.write(reference(), font);
}

}  // namespace folioport::pdfwriter
