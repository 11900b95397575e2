/*
 * Builds the text of an AFM file from a simple font's dictionary. The lines of the characters are
 * collected first, because their number has to stand before them, and the header from the font
 * descriptor is put in front at the end.
 */
#include "components/pdfreader/fontexport/afmText.h"

#include <cmath>

#include "components/pdfreader/fontexport/DescriptorWriter.h"
#include "components/pdfreader/fonts/Gr8BitFont.h"

namespace folioport::pdfreader {
namespace {

constexpr int leastBoldWeight = 550;
constexpr std::pair<const char*, const char*> afmKeysOfNames[] = {{"FontName", "FontName"},
                                                                  {"FamilyName", "FontFamily"}};
// The AFM key comes first, then the descriptor's: "Ascender" is filled from "Ascent". All of these
// lines are written, without asking whether the descriptor has the key.
constexpr std::pair<const char*, const char*> afmKeysOfLengths[] = {
    {"CapHeight", "CapHeight"}, {"XHeight", "XHeight"}, {"Ascender", "Ascent"},
    {"Descender", "Descent"},   {"StdHW", "StemH"},     {"StdHV", "StemV"}};

std::string afmNumber(const PdfObject& number) { return ' ' + std::to_string(number.asInt()); }

std::string afmHeader(const PdfObject& descriptor) {
    std::string text = "StartFontMetrics 3.0\n";
    for (const auto& [afmKey, key] : afmKeysOfNames) {
        // The name is escaped because a space or line break in it would split the AFM line.
        const std::string_view name = descriptor.dictGet(key).asName();
        if (!name.empty()) text += afmKey + (' ' + escapedName(name)) + '\n';
    }
    // A weight of 700 gives the line, one of 400 doesn't.
    if (descriptor.dictGet("FontWeight").asNumber() >= leastBoldWeight) text += "Weight Bold\n";
    text += "ItalicAngle" + afmNumber(descriptor.dictGet("ItalicAngle")) + "\nFontBBox";
    const PdfObject& box = descriptor.dictGet("FontBBox");
    // A box without exactly four elements is written as "0 0 0 0", so the line keeps its four
    // numbers.
    for (int side = 0; side < 4; ++side) text += box.arrayLength() == 4 ? afmNumber(box.arrayElement(side)) : " 0";
    text += '\n';
    for (const auto& [afmKey, key] : afmKeysOfLengths) text += afmKey + afmNumber(descriptor.dictGet(key)) + '\n';
    return text;
}

// One line for a code. The width is turned from text units into glyph units and rounded before
// afmNumber() makes it an integer. A code without a glyph name still gets its width, just no "N"
// part.
std::string afmLineOf(const Gr8BitFont& font, int code) {
    std::string line = "C " + std::to_string(code) + " ; WX" +
                       afmNumber(PdfObject::real(std::round(font.width(code) / textUnitsPerGlyphUnit))) + " ;";
    if (!font.encodingName(code).empty()) line += " N " + escapedName(font.encodingName(code)) + " ;";
    return line + '\n';
}

}  // namespace

std::string afmText(const Gr8BitFont& font) {
    const std::int64_t first = font.dictionary().dictGet("FirstChar").asInt();
    const std::int64_t widthCount = font.dictionary().dictGet("Widths").arrayLength();
    std::string lines;
    int count = 0;
    for (int code = 0; code <= UINT8_MAX; ++code) {
        // With FirstChar 32 and 95 widths the codes 32 to 126 are listed, whether or not they have
        // a name. Without widths the encoding decides.
        const bool isListed =
            widthCount > 0 ? code >= first && code < first + widthCount : !font.encodingName(code).empty();
        if (!isListed) continue;
        lines += afmLineOf(font, code);
        ++count;
    }
    return afmHeader(font.dictionary().dictGet("FontDescriptor")) + "StartCharMetrics " + std::to_string(count) + '\n' +
           lines + "EndCharMetrics\n";
}

}  // namespace folioport::pdfreader
