/*
 * Decodes the strings of a composite font and finds width, text and glyph for its characters. The
 * CMap cuts the bytes into codes and gives each a CID; the descendant font's metrics, collection
 * and glyph map are then asked by that CID. The collection has to be known before the CMap is
 * fetched, since the cache takes both. Only the map in ToUnicode goes by the code itself.
 */
#include "components/pdfreader/fonts/GrCIDFont.h"

#include "components/pdfreader/cmaps/CMapTable.h"
#include "components/pdfreader/fonts/FontCache.h"
#include "components/pdfreader/fonts/entries/ToUnicode.h"
#include "components/pdfreader/settings/EngineSettings.h"
#include "components/pdfreader/streams/Stream.h"
#include "platform/files/bigEndian.h"

namespace folioport::pdfreader {
namespace {

constexpr std::string_view identityCollection = "Adobe-Identity";
constexpr std::string_view unicodeCollection = "Adobe-UCS";

const PdfObject& descendantOf(const PdfObject& font) {
    const PdfObject& descendants = font.dictGet("DescendantFonts");
    // Accepts a descendant given directly, without the array around it.
    return descendants.isArray() ? descendants.arrayElement(0) : descendants;
}

FontDescriptor descriptorOfDescendant(const PdfObject& descendant) {
    const bool isTrueType = descendant.dictGet("Subtype").isNameOf("CIDFontType2");
    return {descendant.dictGet("FontDescriptor"), isTrueType ? GrFontType::CIDType2 : GrFontType::CIDType0};
}

std::string collectionOfDescendant(const PdfObject& descendant) {
    const PdfObject& system = descendant.dictGet("CIDSystemInfo");
    const std::string registry(system.dictGet("Registry").asString()), ordering(system.dictGet("Ordering").asString());
    // "Adobe" and "Japan1" give "Adobe-Japan1"; if either is missing, the CIDs count as having no
    // meaning of their own.
    return registry.empty() || ordering.empty() ? std::string(identityCollection) : registry + '-' + ordering;
}

}  // namespace

GrCIDFont::GrCIDFont(const PdfObject& dictionary, FontCache& cache)
    : GrFont(dictionary, descriptorOfDescendant(descendantOf(dictionary)), cache),
      descendant_(descendantOf(dictionary)),
      collection_(collectionOfDescendant(descendant_)),
      cmap_(cache.cmapIn(dictionary.dictGet("Encoding"), collection_)),
      hasKnownCMap_(cmap_ != nullptr),
      metrics_(descendant_, cache.metricLists()) {
    // Comes after hasKnownCMap_ is set, which thus still tells that none was found, while the
    // other methods can use cmap_ without a check.
    if (!cmap_) cmap_ = CMapTable::identity();
}

int GrCIDFont::writingMode() const { return cmap_->writingMode(); }

DecodedChar GrCIDFont::decodeNextChar(std::string_view bytes) const {
    const auto [code, length, cid, isCut] = cmap_->decodeCid(bytes);
    const double width = metrics_.width(cid);
    DecodedChar character{code, static_cast<std::uint32_t>(length), cid, {width, 0}, {}, width, isCut};
    if (cmap_->writingMode() != 0) {
        const auto [advance, origin] = metrics_.vertical(cid);
        // Vertical writing moves along y only; the width is kept for fitting glyphs.
        character.advance = {0, advance};
        character.origin = origin;
    }
    return character;
}

std::u32string GrCIDFont::textOf(const DecodedChar& character) const {
    std::u32string text = toUnicodeEntry().lookup(character.code);
    if (text.empty()) text = textOfCid(character.cid);
    if (text.empty() && toUnicodeEntry().isWhiteSpace(character.code)) return U" ";
    if (const auto replacements = settings().unicodeToUnicode(name_)) {
        // Without a text the CID itself is looked up. A replacement that isn't real text leaves
        // the earlier answer in place.
        std::u32string replacement = replacements->lookup(text.empty() ? character.cid : text[0]);
        if (isRealText(replacement)) return replacement;
    }
    return text;
}

std::u32string GrCIDFont::textOfCid(std::uint32_t cid) const {
    std::u32string text;
    if (collection_ == unicodeCollection) {
        // Here the CID is the character: 65 means "A".
        text = {cid};
    } else if (collection_ != identityCollection && cid != 0) {
        if (const auto map = settings().cidToUnicode(collection_)) text = map->lookup(cid);
    }
    return isRealText(text) ? text : U"";
}

std::uint32_t GrCIDFont::glyphOfCid(std::uint32_t cid) const {
    constexpr std::size_t entrySize = 2, mostEntries = 0x10000;
    // Read once and kept, up to two bytes for each of 65536 CIDs.
    if (!cidToGid_) cidToGid_ = descendant_.dictGet("CIDToGIDMap").openStream()->readAll(entrySize * mostEntries);
    // CID 5 has its glyph in bytes 10 and 11, high byte first: 01 02 is glyph 258. An empty map
    // leaves the CID as the glyph.
    return cidToGid_->empty() ? cid : bigEndianAt(*cidToGid_, entrySize * cid, entrySize);
}

}  // namespace folioport::pdfreader
