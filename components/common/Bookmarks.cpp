/*
 * Finds a bookmark name for each id and remembers it, so that a link and its target get the same
 * one. An id is tested first for its characters and length, then against heading names and those
 * already taken. When either test refuses it, numbered names are tried until one passes.
 */
#include "components/common/Bookmarks.h"

#include "platform/text/utf8.h"

namespace folioport::common {

namespace {

constexpr std::size_t maximumLength = 40;

bool isAsciiLetter(char32_t character) { return (character | 0x20) >= 'a' && (character | 0x20) <= 'z'; }

/// True for all letters of XML names, which are nearly all there are.
bool isLetter(char32_t character) {
    if (character < 0xC0) return isAsciiLetter(character);
    return character != 0xD7 && character != 0xF7 && (character < 0x2000 || character >= 0x2C00) &&
           (character < 0x3000 || character > 0x3004) && character < 0xFFF0;
}

bool isWhite(char32_t character) {
    return character <= 0x20 || (character >= 0x7F && character <= 0xA0) || character == 0x1680 ||
           (character >= 0x2000 && character <= 0x200F) || (character >= 0x2028 && character <= 0x202F) ||
           character == 0x205F || character == 0x3000 || character == 0xFEFF;
}

/// "heading" and a number are the names of the headings.
bool isHeadingName(std::string_view name) {
    // The number is needed: "heading" alone can be a name, "heading1" can't.
    return name.size() > 7 && name.starts_with("heading") &&
           name.find_first_not_of("0123456789", 7) == std::string_view::npos;
}

bool canBeName(std::string_view id) {
    std::size_t length = 0;
    while (!id.empty()) {
        const char32_t character = takeCharacter(id);
        if (length == 0 ? !isLetter(character) : isWhite(character)) return false;
        // Length counts UTF-16 units, so a character beyond 0xFFFF takes two of the 40.
        length += character > 0xFFFF ? 2 : 1;
    }
    return length > 0 && length <= maximumLength;
}

}  // namespace

const std::string& Bookmarks::nameOf(std::string_view id) {
    const auto [entry, isNew] = names_.try_emplace(std::string(id));
    if (isNew) {
        // take() runs only for a name that canBeName() lets through, so ids refused there reserve
        // nothing. After "Intro", the id "intro" is taken and gets a made name such as "target1".
        entry->second = id;
        while (!canBeName(entry->second) || !take(entry->second)) entry->second = "target" + std::to_string(++made_);
    }
    return entry->second;
}

/// Word processors compare names without regard to case.
bool Bookmarks::take(std::string_view name) {
    std::string known = lowerCase(name);
    return !isHeadingName(known) && taken_.insert(std::move(known)).second;
}

}  // namespace folioport::common
