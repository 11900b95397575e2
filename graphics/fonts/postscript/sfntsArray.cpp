#include "graphics/fonts/postscript/sfntsArray.h"

#include "graphics/fonts/files/GlyphData.h"
#include "graphics/fonts/files/rewriteTrueType.h"
#include "graphics/fonts/postscript/postScriptText.h"
#include "platform/files/bigEndian.h"

namespace folioport::graphics {
namespace {

/// Each em high.
sfnt::Tables madeVerticalTables(const CFontFileTrueType& font) {
    constexpr int largestAdvanceField = 10, caretRunField = 20;
    std::string header(sfnt::trueTypeVersion), metrics(4 * std::max(font.glyphCount(), 1), '\0');
    header.resize(sfnt::hheaSize);
    putBigEndian(header, largestAdvanceField, font.unitsPerEm(), 2);
    putBigEndian(header, caretRunField, 1, 2);
    putBigEndian(header, sfnt::hheaMetricCount, 1, 2);
    putBigEndian(metrics, 0, font.unitsPerEm(), 2);
    return {{"vhea", header}, {"vmtx", metrics}};
}

sfnt::Tables tablesForPostScript(const CFontFileTrueType& font, const GlyphData& glyphs, bool vertical) {
    sfnt::Tables all = copyOfTables(font), tables;
    if (vertical) all.merge(madeVerticalTables(font));
    for (const char* tag : {"cvt ", "fpgm", "head", "hhea", "hmtx", "maxp", "prep"}) tables[tag] = std::move(all[tag]);
    for (const char* tag : {"vhea", "vmtx"}) tables.insert(all.extract(tag));
    tables["head"].resize(sfnt::headSize);
    glyphs.layOut(std::vector(font.glyphCount(), true)).replaceIn(tables);
    return tables;
}

/// Takes the bytes and their padding off the file. Interpreters drop the last byte of a string of odd length.
void writeHexString(std::string& text, std::string_view& file, std::size_t size) {
    constexpr std::size_t longestString = 65504;
    std::string_view bytes = file.substr(0, size + -size % 4);
    file.remove_prefix(bytes.size());
    for (; bytes.size() > longestString; bytes.remove_prefix(longestString)) {
        text += '<' + hexadecimalLines(bytes.substr(0, longestString)) + ">\n";
    }
    text += '<' + hexadecimalLines(bytes) + "00>\n";
}

void writeGlyphStrings(std::string& text, std::string_view glyf, const GlyphData& glyphs, int count) {
    for (int glyph = 0; glyph < count; ++glyph) {
        if (const std::size_t size = glyphs.descriptionOf(glyph).size()) writeHexString(text, glyf, size);
    }
    if (!glyf.empty()) writeHexString(text, glyf, glyf.size());
}

}  // namespace

std::string sfntsArray(const CFontFileTrueType& font, std::string_view name, bool vertical) {
    const GlyphData glyphs(font);
    const sfnt::Tables tables = tablesForPostScript(font, glyphs, vertical);
    const std::string file = sfnt::assemble(sfnt::trueTypeVersion, tables);

    std::string text = '/' + std::string(name) + " [\n";
    std::string_view rest = file;
    writeHexString(text, rest, sfnt::headerSize + tables.size() * sfnt::tableRecordSize);
    for (const auto& [tag, bytes] : tables) {
        if (tag == "glyf") {
            writeGlyphStrings(text, bytes, glyphs, font.glyphCount());
            rest.remove_prefix(bytes.size());
        } else if (!bytes.empty()) {
            writeHexString(text, rest, bytes.size());
        }
    }
    return text + "] def\n";
}

}  // namespace folioport::graphics
