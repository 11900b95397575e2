/*
 * Checks a font's dictionary before it is exported, with one set of rules for simple fonts and
 * another for composite ones. The rules match what descriptorText() can express: where it would
 * leave out or cut short something of weight, the font is refused here. FontFileCache therefore
 * calls this before it has the text made.
 */
#include "components/pdfreader/fontexport/hasSoundDictionary.h"

#include <algorithm>

#include "components/pdfreader/fonts/GrCIDFont.h"
#include "components/pdfreader/objects/PdfArray.h"

namespace folioport::pdfreader {
namespace {

bool hasSoundWidths(const PdfObject& font) {
    const PdfObject &widths = font.dictGet("Widths"), &first = font.dictGet("FirstChar"),
                    &last = font.dictGet("LastChar");
    // A font may lack widths altogether. With them, FirstChar 32 and LastChar 300 pass, as 32 is
    // below the limit of 255, while 200 and 100 fail.
    return widths.isNull() || (widths.asNumbers() && first.isWholeNumber() && last.isWholeNumber() &&
                               first.asInt() >= 0 && first.asInt() <= std::min(last.asInt(), UINT8_MAX));
}

bool isSoundMetricList(const PdfObject& list) {
    std::size_t listed = 0;
    return std::ranges::all_of(list.asArray().elements(), [&](const PdfObject& entry) {
        // The sum runs over the whole list and counts an inner array each time it is named, so
        // many mentions of one long array reach the limit too. The search ends at the first entry
        // that fails.
        listed += entry.arrayLength();
        return listed <= CidMetrics::mostListed && (entry.isNumber() || entry.asNumbers());
    });
}

bool isTrueTypeFont(const GrFont& font) {
    using enum GrFontType;
    const GrFontType type = font.fontType();
    return type == TrueType || type == TrueTypeOT || type == CIDType2 || type == CIDType2OT;
}

// The declared subtype has to agree with the type the font is handled as: a Type1C font that calls
// itself TrueType is refused.
bool isSoundSimpleFont(const GrFont& font) {
    const std::string_view subtype = font.dictionary().dictGet("Subtype").asName();
    return (isTrueTypeFont(font) ? subtype == "TrueType" : subtype == "Type1" || subtype == "MMType1") &&
           hasSoundWidths(font.dictionary());
}

// An embedded CMap needs a CMapName, which describeCMap() would otherwise leave out.
bool hasSoundCMap(const GrCIDFont& font) {
    const PdfObject& cmap = font.dictionary().dictGet("Encoding");
    return font.hasKnownCMap() && (cmap.isName() || cmap.dictGet("CMapName").isName());
}

bool isSoundCompositeFont(const GrCIDFont& font) {
    const PdfObject& descendant = font.descendant();
    const PdfObject& collection = descendant.dictGet("CIDSystemInfo");
    // Exactly one descendant, because describeCompositeFont() writes the first and would lose
    // others.
    return hasSoundCMap(font) && font.dictionary().dictGet("DescendantFonts").arrayLength() == 1 &&
           descendant.dictGet("Subtype").isNameOf(isTrueTypeFont(font) ? "CIDFontType2" : "CIDFontType0") &&
           collection.dictGet("Registry").isString() && collection.dictGet("Ordering").isString() &&
           descendant.dictGet("FontDescriptor").isDict() && isSoundMetricList(descendant.dictGet("W")) &&
           isSoundMetricList(descendant.dictGet("W2"));
}

}  // namespace

bool hasSoundDictionary(const GrFont& font) {
    // A name is legal to find here, but the descriptor can hold this entry only as a stream and
    // would drop it silently.
    if (font.dictionary().dictGet("ToUnicode").isName()) return false;
    return font.isComposite() ? isSoundCompositeFont(static_cast<const GrCIDFont&>(font)) : isSoundSimpleFont(font);
}

}  // namespace folioport::pdfreader
