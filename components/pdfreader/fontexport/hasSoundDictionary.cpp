#include "components/pdfreader/fontexport/hasSoundDictionary.h"

#include <algorithm>

#include "components/pdfreader/fonts/GrFont.h"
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

bool isSoundSimpleFont(const GrFont& font) {
    const PdfObject& subtype = font.dictionary().dictGet("Subtype");
    const bool isTrueType = font.fontType() == GrFontType::TrueType || font.fontType() == GrFontType::TrueTypeOT;
    return (isTrueType ? subtype.isNameOf("TrueType") : subtype.isNameOf("Type1") || subtype.isNameOf("MMType1")) &&
           hasSoundWidths(font.dictionary());
}

bool isSoundCompositeFont(const GrFont& font) {
    const PdfObject &encoding = font.dictionary().dictGet("Encoding"),
                    &descendants = font.dictionary().dictGet("DescendantFonts"),
                    &descendant = descendants.arrayElement(0), &subtype = descendant.dictGet("Subtype"),
                    &collection = descendant.dictGet("CIDSystemInfo");
    const bool isTrueType = font.fontType() == GrFontType::CIDType2 || font.fontType() == GrFontType::CIDType2OT;
    return (encoding.isStream() ? encoding.dictGet("CMapName").isName() : encoding.isName()) &&
           descendants.arrayLength() == 1 && subtype.isNameOf(isTrueType ? "CIDFontType2" : "CIDFontType0") &&
           collection.dictGet("Registry").isString() && collection.dictGet("Ordering").isString() &&
           descendant.dictGet("FontDescriptor").isDict() && hasOnlyNumbers(descendant.dictGet("W")) &&
           hasOnlyNumbers(descendant.dictGet("W2"));
}

}  // namespace

bool hasSoundDictionary(const GrFont& font) {
    if (font.dictionary().dictGet("ToUnicode").isName()) return false;
    return font.isComposite() ? isSoundCompositeFont(font) : isSoundSimpleFont(font);
}

}  // namespace folioport::pdfreader
