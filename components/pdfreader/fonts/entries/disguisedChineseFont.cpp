/*
 * Recognises simple fonts that really carry GBK text and answers a fixed composite font in their
 * place. All the signs must agree: a Chinese name, TrueType with WinAnsiEncoding, no "ToUnicode",
 * no embedded program, the symbolic flag and half-width bytes.
 */
#include "components/pdfreader/fonts/entries/disguisedChineseFont.h"

#include "components/pdfreader/file/PdfParser.h"
#include "components/pdfreader/fonts/entries/FontDescriptor.h"
#include "components/pdfreader/streams/MemoryStream.h"

namespace folioport::pdfreader {
namespace {

// The widths are those of the CIDs for single bytes.
constexpr std::string_view gbkFont = R"(<< /Subtype /Type0 /BaseFont /SimSun /Encoding /GBK-EUC-H /DescendantFonts [<<
    /Subtype /CIDFontType2 /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) >> /W [814 907 500 7716 7716 500] >>] >>)";

// The name is compared as raw bytes, so only names written in GBK match, at any place within them.
bool isChineseFontName(std::string_view name) {
    constexpr std::string_view typeface = "\xCC\xE5", song = "\xCB\xCE";  // in GBK
    return name.find(typeface) != name.npos || name.find(song) != name.npos;
}

bool hasHalfWidthBytes(const PdfObject& font) {
    constexpr int halfWidth = 500, leadByte = 0xB0;
    // "Widths" begins at "FirstChar": when that is 32, the width of 0xB0 is element 144. A first
    // code above 0xB0 is refused, as the index would be negative.
    const int first = font.dictGet("FirstChar").asInt();
    return first >= 0 && first <= leadByte &&
           font.dictGet("Widths").arrayElement(leadByte - first).asInt() == halfWidth;
}

}  // namespace

PdfObject disguisedChineseFont(const PdfObject& font) {
    if (!isChineseFontName(font.dictGet("BaseFont").asName()) || !font.dictGet("Subtype").isNameOf("TrueType") ||
        !font.dictGet("Encoding").isNameOf("WinAnsiEncoding") || !font.dictGet("ToUnicode").isNull()) {
        return {};
    }
    const FontDescriptor descriptor(font.dictGet("FontDescriptor"), GrFontType::TrueType);
    // Without "Flags" the descriptor is not symbolic, so such a font stays as it is.
    if (descriptor.program.isStream() || !(descriptor.flags & FontDescriptor::symbolic) || !hasHalfWidthBytes(font))
        return {};
    MemoryStream bytes(gbkFont);
    return PdfParser(bytes).parseObject();
}

}  // namespace folioport::pdfreader
