/*
 * Answers what the codes of a font mean by its "ToUnicode" entry, which may be a CMap stream or a
 * name that begins with "Identity". The constructor merges a stream into the map, and only if that
 * stays empty does it check whether the stream gives CIDs in place of text. Lookups then filter
 * out what is not real text.
 */
#include "components/pdfreader/fonts/entries/ToUnicode.h"

#include "components/pdfreader/cmaps/CMapTokenizer.h"
#include "components/pdfreader/objects/PdfObject.h"
#include "components/pdfreader/streams/Stream.h"
#include "platform/text/numbers.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t largestToUnicode = 16 << 20;

/// Whether a CMap has ranges of CIDs, and each begins with the CID that equals its first code.
bool hasEqualCids(std::string_view text) {
    bool hasRanges = false;
    CMapTokenizer tokens(text);
    for (std::string_view token; !(token = tokens.nextToken()).empty();) {
        if (token != "begincidrange") continue;
        for (std::string_view first; !(first = tokens.nextOperand()).empty(); hasRanges = true) {
            // The operands come in threes: first code, last code, CID. For <0041> <005A> 65 the
            // first code is 65 too, so the range passes. The last code needs no check, as CIDs
            // rise along with the codes.
            const auto code = HexToken::parseCode(first);
            tokens.nextOperand();
            if (!code || parseNumber<std::uint32_t>(tokens.nextOperand()) != code->number()) return false;
        }
    }
    return hasRanges;
}

}  // namespace

bool isRealText(std::u32string_view text) {
    constexpr char32_t deleteCharacter = 0x7F, noBreakSpace = 0xA0;
    // Only the first character counts. The range from 0x7F to 0x9F is refused as well as what lies
    // below the blank.
    return !text.empty() && text[0] >= ' ' && (text[0] < deleteCharacter || text[0] >= noBreakSpace);
}

ToUnicode::ToUnicode(const PdfObject& entry, const EngineSettings& settings)
    : isIdentity_(entry.asName().starts_with("Identity")) {
    if (!entry.isStream()) return;
    const std::string text = entry.openStream()->readAll(largestToUnicode);
    map_.mergeToUnicode(text, settings);
    hasUnicodeCodes_ = map_.empty() && hasEqualCids(text);
}

std::u32string ToUnicode::lookup(std::uint32_t code) const {
    std::u32string text = isIdentity_ ? std::u32string(1, code) : map_.lookup(code);
    return isRealText(text) ? text : U"";
}

bool ToUnicode::isWhiteSpace(std::uint32_t code) const {
    // Asks the map directly, since lookup() would drop these control characters and answer an
    // empty string.
    const std::u32string text = map_.lookup(code);
    return text.size() == 1 && text[0] >= '\t' && text[0] <= '\r';
}

}  // namespace folioport::pdfreader
