/*
 * Opens a CFF font program and finds out the names and codes of its glyphs, or for a CID-keyed
 * font their CIDs and private dictionaries. Both ways in lead through open to parseFont, which
 * gives up at the first part that can't be read. Its order counts: readEncoding takes names by way
 * of the charset and the strings, and readFontDictSelect checks its numbers against the private
 * dictionaries, so these must be there before.
 */
#include "graphics/fonts/files/CFontFileType1C.h"

#include <algorithm>

#include "graphics/fonts/files/cff/cffTables.h"

namespace folioport::graphics {

std::unique_ptr<CFontFileType1C> CFontFileType1C::fromBuffer(std::string_view bytes) { return open(bytes, nullptr); }

std::unique_ptr<CFontFileType1C> CFontFileType1C::loadFile(const std::filesystem::path& file) {
    const auto bytes = loadWholeFile(file);
    return bytes ? open(*bytes, bytes) : nullptr;
}

std::unique_ptr<CFontFileType1C> CFontFileType1C::open(std::string_view bytes, std::shared_ptr<const void> owner) {
    constexpr char majorVersion = 1;
    // One stray byte before the header is forgiven, but no more: if the next isn't the header
    // either, parsing goes on from there all the same.
    if (!bytes.empty() && bytes.front() != majorVersion) bytes.remove_prefix(1);
    std::unique_ptr<CFontFileType1C> font(new CFontFileType1C(bytes, std::move(owner)));
    return font->parseFont() ? std::move(font) : nullptr;
}

bool CFontFileType1C::parseFont() {
    if (!readLeadingIndexes() || !readPrivateDictionaries() || top_.charStringsOffset <= 0) return false;
    const auto charStrings = CffIndex::readIndexHeader(bytes(), top_.charStringsOffset);
    if (!charStrings) return false;
    charStrings_ = *charStrings;
    if (!readCharsetTable()) return false;
    // A synthetic font is accepted without its encoding being read.
    return isCidKeyed() ? readFontDictSelect() : top_.firstOperator == CffTopDict::synthetic || readEncoding();
}

bool CFontFileType1C::readLeadingIndexes() {
    constexpr int headerSizeField = 2;
    bool ok = true;
    // The header tells its own size, and the first index follows it. Each of the four indexes
    // begins where the one before ends, so none can be found without reading those ahead of it.
    std::int64_t position = readUInt8(headerSizeField, ok);
    CffIndex names, topDictionaries;
    for (CffIndex* index : {&names, &topDictionaries, &strings_, &globalSubroutines_}) {
        const auto read = CffIndex::readIndexHeader(bytes(), position);
        if (!read) return false;
        *index = *read;
        position = read->end();
    }
    // Only the first font of the program is used.
    const auto name = names.indexItem(0), dictionary = topDictionaries.indexItem(0);
    const auto top = dictionary ? readTopDictionary(*dictionary) : std::nullopt;
    if (!ok || !name || !top) return false;
    name_ = *name;
    top_ = *top;
    return true;
}

bool CFontFileType1C::readPrivateDictionaries() {
    constexpr int mostDictionaries = 256;  // a glyph names its own in one byte
    const auto add = [&](std::optional<CffPrivateDict> dictionary) {
        if (dictionary) privates_.push_back(std::move(*dictionary));
        return dictionary.has_value();
    };
    if (!isCidKeyed()) return add(readPrivateDictionary(bytes(), top_.privateOffset, top_.privateSize));
    const int offset = top_.fontDictionariesOffset;
    const auto dictionaries = offset == 0 ? CffIndex() : CffIndex::readIndexHeader(bytes(), offset);
    if (!dictionaries) return false;
    for (int number = 0; number < std::min(dictionaries->count(), mostDictionaries); ++number) {
        const auto dictionary = dictionaries->indexItem(number);
        if (!dictionary || !add(readFontDictionary(bytes(), *dictionary))) return false;
    }
    // A CID-keyed font without dictionaries gets one with default values, so that number 0 is
    // there for each glyph.
    return !privates_.empty() || add(CffPrivateDict());
}

bool CFontFileType1C::readFontDictSelect() {
    constexpr int list = 0, ranges = 3;
    const std::int64_t start = top_.fontDictSelectOffset;
    // Without a table dictionaryOfGlyph_ stays empty.
    if (start == 0) return true;
    bool ok = true;
    dictionaryOfGlyph_.resize(glyphCount());
    const int format = readUInt8(start, ok);
    for (int glyph = 0; format == list && glyph < glyphCount(); ++glyph) {
        dictionaryOfGlyph_[glyph] = readUInt8(start + 1 + glyph, ok);
    }
    const int rangeCount = format == ranges ? readUInt16(start + 1, ok) : 0;
    for (std::int64_t range = start + 3; range < start + 3 + 3 * rangeCount; range += 3) {
        // A range has its first glyph in two bytes and its dictionary in one, and ends where the
        // next begins; behind the last range stands one more glyph number as its end. Ranges from
        // 0 with dictionary 1 and from 5 with dictionary 0, then the end 9, give glyphs 0 to 4
        // dictionary 1 and 5 to 8 dictionary 0.
        const int first = readUInt16(range, ok), next = readUInt16(range + 3, ok);
        // Keeps the fill below inside the vector.
        if (next < first || next > glyphCount()) return false;
        std::fill_n(dictionaryOfGlyph_.begin() + first, next - first, readUInt8(range + 2, ok));
    }
    // A number without a dictionary becomes 0, so that each entry can serve as an index into
    // privates_.
    std::ranges::replace_if(
        dictionaryOfGlyph_, [&](std::size_t number) { return number >= privates_.size(); }, 0);
    return ok;
}

bool CFontFileType1C::readCharsetTable() {
    bool ok = true;
    std::int64_t position = top_.charsetOffset;
    // Offsets as small as these name a predefined charset instead of a place in the file.
    if (position >= cffStandard && position <= cffExpertSubset) {
        charset_ = predefinedCffCharset(static_cast<CffPredefined>(position));
    } else if (const int format = readUInt8(position++, ok); format <= 2) {
        // The format is the size of a range's count; in format 0 each range is one glyph.
        for (charset_ = {0}; std::ssize(charset_) < glyphCount() && ok; position += 2 + format) {
            // Glyph 0 isn't stored, so the list starts with its 0. In format 1, first 34 and
            // further 2 add 34, 35 and 36, and the position moves on by 3 bytes.
            const int first = readUInt16(position, ok), further = readUIntN(position + 2, format, ok);
            for (int sid = first; sid <= first + further; ++sid) charset_.push_back(sid);
        }
    }
    // The last range may run past the glyphs and a predefined charset may have another length;
    // what is too much is cut and what is lacking becomes 0.
    charset_.resize(glyphCount());
    return ok;
}

bool CFontFileType1C::readEncoding() {
    constexpr int hasSupplements = 0x80;
    std::int64_t position = top_.encodingOffset;
    if (position == cffStandard || position == cffExpert) {
        encoding_ = position == cffStandard ? standardEncodingNames() : expertEncodingNames();
        return true;
    }
    bool ok = true;
    EncodingNames& names = encoding_.emplace();
    // A SID without a string clears ok, and with it the whole font is refused.
    const auto give = [&](int code, int sid) {
        const auto name = sidString(sid);
        ok &= name.has_value();
        if (name && code < std::ssize(names)) names[code] = *name;
    };
    // The top bit tells of supplements and the others are the format: 0x81 is format 1 with
    // supplements.
    const int flags = readUInt8(position++, ok);
    // The format is the size of a range's count here too.
    if (const int format = flags & ~hasSupplements; format <= 1) {
        // Codes go to the glyphs in order from 1 on, as glyph 0 has none. In format 1, a first
        // code 65 with 2 further ones gives glyphs 1 to 3 the codes 65 to 67.
        for (int left = readUInt8(position++, ok), glyph = 1; left > 0; --left, position += 1 + format) {
            // Surplus ranges are still stepped over, since the supplements stand behind them.
            if (glyph >= glyphCount()) continue;
            const int first = readUInt8(position, ok), further = readUIntN(position + 1, format, ok);
            for (int code = first; code <= first + further && glyph < glyphCount(); ++code)
                give(code, charset_[glyph++]);
        }
    }
    // A supplement gives a further code to a name, with the code in one byte and the SID in two.
    // Coming last, it wins over a range with the same code.
    for (int left = flags & hasSupplements ? readUInt8(position++, ok) : 0; left > 0; --left, position += 3) {
        give(readUInt8(position, ok), readUInt16(position + 1, ok));
    }
    return ok;
}

std::optional<std::string_view> CFontFileType1C::sidString(int sid) const {
    constexpr std::size_t longestString = 255;
    const auto standard = cffStandardStrings();
    if (sid < 0) return std::nullopt;
    if (sid < std::ssize(standard)) return standard[sid];
    // The font's own strings are numbered on from the standard ones: after the 391 of CFF, SID 393
    // is item 2.
    const auto own = strings_.indexItem(sid - std::ssize(standard));
    return own ? std::optional(own->substr(0, longestString)) : std::nullopt;
}

std::vector<std::uint16_t> CFontFileType1C::cidToGidMap() const {
    if (!isCidKeyed() || charset_.empty()) return {};
    // The charset of a CID-keyed font holds CIDs. From 0, 5, 7 comes a map of 8 entries with glyph
    // 1 at 5, glyph 2 at 7 and 0 elsewhere. If two glyphs have the same CID, the later one stays.
    std::vector<std::uint16_t> glyphs(std::ranges::max(charset_) + 1);
    // Glyphs whose CID isn't told have 0, and mustn't take the place of glyph 0.
    for (int glyph = 0; glyph < glyphCount(); ++glyph) {
        if (charset_[glyph] != 0) glyphs[charset_[glyph]] = glyph;
    }
    return glyphs;
}

}  // namespace folioport::graphics
