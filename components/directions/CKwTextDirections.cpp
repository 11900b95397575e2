#include "components/directions/CKwTextDirections.h"

#include <algorithm>
#include <new>
#include <string>

#include <unicode/ubidi.h>

#include "platform/text/utf8.h"

namespace folioport {
namespace {

icu::LocalUBiDiPointer resolve(std::u16string_view units, bool isRightToLeft) {
    icu::LocalUBiDiPointer bidi(ubidi_open());
    UErrorCode status = U_ZERO_ERROR;
    ubidi_setPara(bidi.getAlias(), units.data(), units.size(), isRightToLeft, nullptr, &status);
    if (U_FAILURE(status)) throw std::bad_alloc();
    return bidi;
}

/// The characters from left to right, as a reader sees them.
std::u16string drawn(const icu::LocalUBiDiPointer& bidi) {
    std::u16string units(ubidi_getProcessedLength(bidi.getAlias()), u'\0');
    UErrorCode status = U_ZERO_ERROR;
    units.resize(ubidi_writeReordered(bidi.getAlias(), units.data(), units.size(),
                                      UBIDI_DO_MIRRORING | UBIDI_REMOVE_BIDI_CONTROLS, &status));
    return units;
}

/// Marks, which only have a direction of their own, are none.
bool isControl(char16_t unit) {
    return (unit >= u'\u202A' && unit <= u'\u202E') || (unit >= u'\u2066' && unit <= u'\u2069');
}

/// Numbers run from left to right in every text. Such a character says that the text itself does.
bool isFromLeftToRight(char16_t unit) {
    const UCharDirection direction = u_charDirection(unit);
    return direction == U_LEFT_TO_RIGHT || direction == U_LEFT_TO_RIGHT_EMBEDDING ||
           direction == U_LEFT_TO_RIGHT_OVERRIDE || direction == U_LEFT_TO_RIGHT_ISOLATE;
}

}  // namespace

IKwTextDirections::Paragraph CKwTextDirections::Resolve(std::string_view paragraph, bool isRightToLeft) const {
    std::u16string units = toUtf16(paragraph);
    const icu::LocalUBiDiPointer bidi = resolve(units, isRightToLeft);
    UErrorCode status = U_ZERO_ERROR;
    const UBiDiLevel* const levels = ubidi_getLevels(bidi.getAlias(), &status);
    if (!levels) return {};

    Paragraph result;
    std::string_view rest = paragraph;
    for (std::size_t start = 0, end = 0; start < units.size(); start = end) {
        while (end < units.size() && levels[end] == levels[start]) end += takeCharacter(rest) > 0xFFFF ? 2 : 1;
        const auto before = units.begin() + start - (start > 0);  // perhaps the beginning of an isolate
        const bool isLeftwards = levels[start] % 2 != 0 ||
                                 (levels[start] > 0 && std::none_of(before, units.begin() + end, isFromLeftToRight));
        if (result.runs.empty() || result.runs.back().isRightToLeft != isLeftwards)
            result.runs.push_back({0, isLeftwards});
        result.runs.back().end = paragraph.size() - rest.size();
    }
    if (std::ranges::any_of(units, isControl)) {
        const std::u16string asMeant = drawn(bidi);
        std::erase_if(units, isControl);
        result.needsControls = drawn(resolve(units, isRightToLeft)) != asMeant;
    }
    return result;
}

}  // namespace folioport
