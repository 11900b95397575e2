/*
 * Keeps the fonts of a document in order and finds them by number or by name through two maps of
 * positions. DirectAddItem is the one place where a font enters, so the maps and the highest
 * number stay in step with the list.
 */
#include "document/model/tables/RtfFontTable.h"

#include <algorithm>
#include <limits>

namespace folioport::document {

bool RtfFont::hasValidPanose() const {
    constexpr std::size_t length = 20;
    return Panose.size() == length && Panose.find_first_not_of("0123456789abcdefABCDEF") == std::string::npos;
}

const RtfFont* RtfFontTable::GetFont(Number fontNumber) const {
    if (!fontNumber.has_value()) return nullptr;
    const auto found = byNumber_.find(*fontNumber);
    return found == byNumber_.end() ? nullptr : &fonts_[found->second];
}

const RtfFont* RtfFontTable::GetFontByName(std::string_view name) const {
    const auto found = byName_.find(std::string(name));
    return found == byName_.end() ? nullptr : &fonts_[found->second];
}

const RtfFont& RtfFontTable::DirectAddItem(RtfFont font) {
    if (font.FontNumber.has_value()) {
        // The position is taken before the font is appended, and a repeated number keeps its first
        // font.
        byNumber_.try_emplace(*font.FontNumber, fonts_.size());
        highestNumber_ = std::max(highestNumber_, *font.FontNumber);
    }
    byName_.try_emplace(font.Name, fonts_.size());
    return fonts_.emplace_back(std::move(font));
}

Number RtfFontTable::AddItem(std::string_view name) {
    RtfFont font;
    font.Name = name;
    return AddItem(std::move(font));
}

Number RtfFontTable::AddItem(RtfFont font) {
    if (const RtfFont* known = GetFontByName(font.Name); known && known->FontNumber.has_value())
        return known->FontNumber;
    // Numbers start at 1 in an empty table. Past the 32-bit range the lowest free number from 1 on
    // is taken instead: with 1 and 2 in use, 3.
    std::int64_t number = highestNumber_ + 1;
    if (number > std::numeric_limits<std::int32_t>::max())
        for (number = 1; byNumber_.contains(number);) ++number;
    font.FontNumber = number;
    return DirectAddItem(std::move(font)).FontNumber;
}

}  // namespace folioport::document
