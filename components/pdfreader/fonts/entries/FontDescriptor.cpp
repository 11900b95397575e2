/*
 * Turns a descriptor dictionary into plain values with defaults, and settles the type of the font
 * on the way. The type starts as what the font's own dictionary claims; the key under which a
 * program stream is found, and for "FontFile3" the stream's subtype, may then correct it. Lengths
 * are scaled to text space here, so that users need not do so.
 */
#include "components/pdfreader/fonts/entries/FontDescriptor.h"

#include <cmath>

namespace folioport::pdfreader {
namespace {

GrFontType typeInOpenType(GrFontType type) {
    switch (type) {
        case GrFontType::Type1: return GrFontType::Type1COT;
        case GrFontType::TrueType: return GrFontType::TrueTypeOT;
        case GrFontType::CIDType0: return GrFontType::CIDType0COT;
        case GrFontType::CIDType2: return GrFontType::CIDType2OT;
        default: return type;
    }
}

// An OpenType wrapper does not tell the kind of font, so the type known so far decides: TrueType
// becomes TrueTypeOT. An unknown subtype leaves the type as it was.
GrFontType typeOfFontFile3(std::string_view subtype, GrFontType type) {
    if (subtype == "Type1") return GrFontType::Type1;
    if (subtype == "Type1C") return GrFontType::Type1C;
    if (subtype == "TrueType") return GrFontType::TrueType;
    if (subtype == "CIDFontType0C") return GrFontType::CIDType0C;
    return subtype == "OpenType" ? typeInOpenType(type) : type;
}

// The first key that holds a stream wins, and later ones are not looked at. The type is changed
// through a reference into the descriptor, so it must be set before the call.
void findProgramStream(FontDescriptor& descriptor, const PdfObject& dictionary) {
    GrFontType& type = descriptor.type;
    if (const PdfObject& stream = dictionary.dictGet("FontFile"); stream.isStream()) {
        descriptor.program = stream;
        type = GrFontType::Type1;
    } else if (const PdfObject& stream = dictionary.dictGet("FontFile2"); stream.isStream()) {
        descriptor.program = stream;
        const bool isComposite = type == GrFontType::CIDType0 || type == GrFontType::CIDType2;
        // The key outweighs the claimed type: CIDType0 becomes CIDType2, and a simple font that
        // claims Type1 becomes TrueType.
        type = isComposite ? GrFontType::CIDType2 : GrFontType::TrueType;
    } else if (const PdfObject& stream = dictionary.dictGet("FontFile3"); stream.isStream()) {
        descriptor.program = stream;
        type = typeOfFontFile3(stream.dictGet("Subtype").asName(), type);
    }
}

}  // namespace

FontDescriptor::FontDescriptor(const PdfObject& dictionary, GrFontType subtype)
    : type(subtype),
      fontName(dictionary.dictGet("FontName").asName()),
      weight(dictionary.dictGet("FontWeight").asNumber()),
      missingWidth(dictionary.dictGet("MissingWidth").asNumber()) {
    if (type != GrFontType::Type3) findProgramStream(*this, dictionary);
    // A given 0 counts and clears the default serif flag; only a missing or odd entry keeps it.
    if (const PdfObject& given = dictionary.dictGet("Flags"); given.isNumber()) flags = given.asInt();
    // Here 0 counts as missing and keeps the default.
    if (const double given = dictionary.dictGet("Ascent").asNumber()) ascent = given * textUnitsPerGlyphUnit;
    // Some files write the descent without its sign; 212 and -212 both give -0.212.
    if (const double given = dictionary.dictGet("Descent").asNumber())
        descent = -std::abs(given) * textUnitsPerGlyphUnit;
    const PdfObject& sides = dictionary.dictGet("FontBBox");
    for (std::size_t side = 0; side < box.size(); ++side) {
        box[side] = sides.arrayElement(side).asNumber() * textUnitsPerGlyphUnit;
    }
}

}  // namespace folioport::pdfreader
