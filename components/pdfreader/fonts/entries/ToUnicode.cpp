#include "components/pdfreader/fonts/entries/ToUnicode.h"

#include "components/pdfreader/objects/PdfObject.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t largestToUnicode = 16 << 20;

}  // namespace

bool isRealText(std::u32string_view text) {
    constexpr char32_t deleteCharacter = 0x7F, noBreakSpace = 0xA0;
    return !text.empty() && text[0] >= ' ' && (text[0] < deleteCharacter || text[0] >= noBreakSpace);
}

ToUnicode::ToUnicode(const PdfObject& entry, const EngineSettings& settings)
    : isIdentity_(entry.asName().starts_with("Identity")) {
    if (entry.isStream()) map_.mergeToUnicode(entry.openStream()->readAll(largestToUnicode), settings);
}

std::u32string ToUnicode::lookup(std::uint32_t code) const {
    std::u32string text = isIdentity_ ? std::u32string(1, code) : map_.lookup(code);
    return isRealText(text) ? text : U"";
}

}  // namespace folioport::pdfreader
