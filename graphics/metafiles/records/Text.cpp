/*
 * Turns a record's text into UTF-8 and joins its advances, which are given for each byte or code
 * unit, into one for each character. Both setters pass the same Record to addAdvance by reference,
 * so its position moves along with the text. The options must be set before, since
 * verticalAdvances decides how many numbers belong to a unit.
 */
#include "graphics/metafiles/records/Text.h"

#include "platform/text/CodePage.h"
#include "platform/text/characterSets.h"
#include "platform/text/utf8.h"

namespace folioport::graphics::metafiles {

std::uint64_t Text::advancesSize(std::uint64_t count, Precision precision) const {
    // Ten units with 16-bit advances take 20 bytes, or 40 with verticalAdvances.
    return count * static_cast<int>(precision) * (options & verticalAdvances ? 2 : 1);
}

void Text::setBytes(std::string_view bytes, std::uint8_t characterSet, Record givenAdvances, Precision precision) {
    const CodePage& page = CodePage::of(codePageOfCharacterSet(characterSet));
    while (!bytes.empty()) {
        const bool isLead = page.decode(bytes.substr(0, 1), characters) == 0;
        // A lead byte at the very end stays alone, as substr stops there.
        const std::string_view character = bytes.substr(0, isLead ? 2 : 1);
        if (isLead) {
            std::string decoded;  // two characters when the second byte is no partner of the first
            page.decodeLast(character, decoded);
            std::string_view first = decoded;
            appendUtf8(characters, takeCharacter(first));
        }
        addAdvance(givenAdvances, precision, character.size());
        bytes.remove_prefix(character.size());
    }
}

void Text::setUtf16(std::u16string_view units, Record givenAdvances) {
    characters = fromUtf16(units);
    for (std::string_view rest = characters; !rest.empty();) {
        // A character above 0xFFFF was two code units and so uses up two advances.
        addAdvance(givenAdvances, Precision::bits32, takeCharacter(rest) > 0xFFFF ? 2 : 1);
    }
}

void Text::addAdvance(Record& givenAdvances, Precision precision, std::size_t units) {
    if (givenAdvances.left() == 0) return;
    Point& advance = advances.emplace_back();
    for (; units > 0; --units) {
        advance.x += readCoordinate(givenAdvances, precision);
        if (options & verticalAdvances) advance.y -= readCoordinate(givenAdvances, precision);
    }
}

}  // namespace folioport::graphics::metafiles
