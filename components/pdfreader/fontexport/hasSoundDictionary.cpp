#include "components/pdfreader/fontexport/hasSoundDictionary.h"

#include <algorithm>

#include "components/pdfreader/cmaps/CMapTable.h"
#include "components/pdfreader/fonts/GrCIDFont.h"
#include "components/pdfreader/objects/PdfArray.h"

namespace folioport::pdfreader {
namespace {

bool hasSoundWidths(const PdfObject& font) {
    const PdfObject &widths = font.dictGet("Widths"), &first = font.dictGet("FirstChar"),
                    &last = font.dictGet("LastChar");
    return widths.isNull() || (widths.asNumbers() && first.isWholeNumber() && last.isWholeNumber() &&
                               first.asInt() >= 0 && first.asInt() <= std::min(last.asInt(), UINT8_MAX));
}

bool hasOnlyNumbers(const PdfObject& metrics) {
    const auto isNumeric = [](const PdfObject& entry) { return entry.isNumber() || entry.asNumbers(); };
    return std::ranges::all_of(metrics.asArray().elements(), isNumeric);
}

bool isTrueTypeFont(const GrFont& font) {
    using enum GrFontType;
    const GrFontType type = font.fontType();
    return type == TrueType || type == TrueTypeOT || type == CIDType2 || type == CIDType2OT;
}

bool isSoundSimpleFont(const GrFont& font) {
    const std::string_view subtype = font.dictionary().dictGet("Subtype").asName();
    return (isTrueTypeFont(font) ? subtype == "TrueType" : subtype == "Type1" || subtype == "MMType1") &&
           hasSoundWidths(font.dictionary());
}

bool hasKnownCMap(const GrCIDFont& font) {
    const PdfObject& cmap = font.dictionary().dictGet("Encoding");
    if (cmap.isStream()) return cmap.dictGet("CMapName").isName();
    return cmap.isName() && CMapTable::load(cmap, font.collection(), font.settings());
}

bool isSoundCompositeFont(const GrCIDFont& font) {
    const PdfObject& descendant = font.descendant();
    const PdfObject& collection = descendant.dictGet("CIDSystemInfo");
    return hasKnownCMap(font) && font.dictionary().dictGet("DescendantFonts").arrayLength() == 1 &&
           descendant.dictGet("Subtype").isNameOf(isTrueTypeFont(font) ? "CIDFontType2" : "CIDFontType0") &&
           collection.dictGet("Registry").isString() && collection.dictGet("Ordering").isString() &&
           descendant.dictGet("FontDescriptor").isDict() && hasOnlyNumbers(descendant.dictGet("W")) &&
           hasOnlyNumbers(descendant.dictGet("W2"));
}

}  // namespace

bool hasSoundDictionary(const GrFont& font) {
    if (font.dictionary().dictGet("ToUnicode").isName()) return false;
    return font.isComposite() ? isSoundCompositeFont(static_cast<const GrCIDFont&>(font)) : isSoundSimpleFont(font);
}

}  // namespace folioport::pdfreader
