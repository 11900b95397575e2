/*
 * Writes a simple font over a TrueType or OpenType face. What isSubset() answers steers the name,
 * the encoding, the descriptor and the program alike, so these four must keep agreeing on it. For
 * a subset, the glyph list of glyphsOfCodes() feeds both the tag in the name and the code map of
 * the program.
 */
#include "components/pdfwriter/calls/fonts/TrueTypeFont.h"

#include <algorithm>

#include "components/pdfwriter/calls/fonts/SingleByteEncoder.h"
#include "components/pdfwriter/file/FileWriter.h"
#include "components/pdfwriter/fonts/CodeList.h"
#include "components/pdfwriter/fonts/subsetTag.h"

namespace folioport::pdfwriter {

std::vector<std::uint16_t> TrueTypeFont::glyphsOfCodes() const {
    std::vector<std::uint16_t> glyphs;
    // A glyph's place in the result is its code, so a last code of 2 gives three glyphs. Without a
    // code list codeList() is null, hence callers check isSubset() first.
    for (int code = 0; code <= codeList()->lastCode(); ++code) {
        glyphs.push_back(trueType_.GlyphForUnicode(characterOf(code)));
    }
    return glyphs;
}

std::string TrueTypeFont::baseFont() const {
    if (!trueType_.isEmbedded()) return trueType_.faceName();
    return (isSubset() ? subsetTagOf(glyphsOfCodes()) : trueType_.tag()) + "+" + trueType_.faceName();
}

std::optional<CPdfObject> TrueTypeFont::encoding() const {
    const bool isSymbolic = trueType_.descriptor().flags & FontDescriptor::symbolic;
    // The codes of a subset mean something only through the code map inside its program, so no
    // encoding may be named.
    if (isSubset()) return std::nullopt;
    if (auto named = SimpleFont::encoding(); named || isSymbolic) return named;
    // The codes are the characters below 256, but viewers would read them in the standard encoding.
    return Name{std::string(SingleByteEncoder::winAnsi)};
}

std::string TrueTypeFont::glyphName(char32_t character) const {
    // Viewers look up the glyphs of an embedded CFF face by name, so the names must be those of
    // the face itself.
    const bool goesByOwnNames = trueType_.file().isOpenTypeCff() && trueType_.isEmbedded();
    std::string name = goesByOwnNames ? trueType_.face().glyphName(trueType_.GlyphForUnicode(character)) : "";
    return name.empty() ? SimpleFont::glyphName(character) : name;
}

void TrueTypeFont::addDescriptor(CPdfDict& font, FileWriter& file, SharedDescriptors& descriptors) const {
    if (!isSubset()) return SimpleFont::addDescriptor(font, file, descriptors);
    // A subset fits just one code list, so its descriptor bypasses the shared ones.
    font.Add("FontDescriptor", file.add(makeDescriptor(file)));
}

CPdfDict TrueTypeFont::makeDescriptor(FileWriter& file) const {
    FontDescriptor values = trueType_.descriptor();
    if (isSubset()) values.makeSymbolic();
    CPdfDict descriptor = values.dictionary(baseFont());
    if (trueType_.isEmbedded()) WriteTrueTypeProgram().write(file, descriptor, Compression::flate);
    return descriptor;
}

FontProgram TrueTypeFont::WriteTrueTypeProgram() const {
    const graphics::CFontFileTrueType& file = trueType_.file();
    if (file.isOpenTypeCff()) return {FontProgram::Format::openType, file.writeCffPassThrough()};
    if (!isSubset()) return {FontProgram::Format::trueType, file.writeSubset()};
    const std::vector<std::uint16_t> glyphs = glyphsOfCodes();
    // Codes past the end of the list keep glyph 0.
    graphics::CFontFileTrueType::CodeMap codeMap{};
    std::ranges::copy(glyphs, codeMap.begin());
    return {FontProgram::Format::trueType, file.writeSubset(&codeMap, glyphs)};
}

}  // namespace folioport::pdfwriter
