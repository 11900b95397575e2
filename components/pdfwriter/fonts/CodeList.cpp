/*
 * Hands out codes in order and finds them again. entries_ is indexed by code, codes_ leads back
 * from text and glyph, and add() fills both. What works on characters looks only for entries with
 * glyph 0, whose text is that one character.
 */
#include "components/pdfwriter/fonts/CodeList.h"

#include <unordered_set>

#include "components/pdfwriter/fonts/cmapText.h"
#include "platform/text/utf8.h"

namespace folioport::pdfwriter {
namespace {

// Only AddCodes() keeps to this limit; fill() goes on until isFull().
constexpr std::size_t lastCodeOfAGrownList = 254;

std::string textOfCharacter(char32_t character) {
    std::string text;
    appendUtf8(text, character);
    return text;
}

}  // namespace

// Taking code 0 here makes the first given code 1 and keeps lastCode() from wrapping below zero.
CodeList::CodeList(int bytesPerCode) : bytesPerCode_(bytesPerCode) { add(textOfCharacter(0), 0); }

std::uint16_t CodeList::add(std::string_view text, std::uint16_t glyph) {
    entries_.push_back({std::string(text), glyph});
    // Must follow push_back(), as lastCode() counts the new entry. The map holds its own copy, so
    // growth of entries_ doesn't disturb it.
    codes_.emplace(entries_.back(), lastCode());
    return lastCode();
}

char32_t CodeList::UnicodeOfCode(std::uint16_t code) const {
    if (code > lastCode()) return unassigned;
    std::string_view text = entries_[code].text;
    return takeCharacter(text);
}

std::optional<std::uint16_t> CodeList::CodeOfUnicode(char32_t character) const {
    // An entry with a chosen glyph isn't found, even if its text is this character.
    return find(textOfCharacter(character), 0);
}

bool CodeList::covers(std::string_view text) const {
    while (!text.empty()) {
        if (!CodeOfUnicode(takeCharacter(text))) return false;
    }
    return true;
}

bool CodeList::AddCodes(std::string_view text) {
    // A set, so that a character which occurs twice counts once.
    std::unordered_set<char32_t> missing;
    for (std::string_view rest = text; !rest.empty();) {
        if (const char32_t character = takeCharacter(rest); !CodeOfUnicode(character)) missing.insert(character);
    }
    // Tested before any code is given: after code 253 one new character still fits, while two are
    // refused together.
    if (lastCode() + missing.size() > lastCodeOfAGrownList) return false;
    fill(text);
    return true;
}

void CodeList::fill(std::string_view text) {
    while (!text.empty() && !isFull()) {
        const char32_t character = takeCharacter(text);
        if (!CodeOfUnicode(character)) add(textOfCharacter(character), 0);
    }
}

std::string CodeList::toUnicodeCMap() const {
    return toUnicodeCMapText(bytesPerCode_, lastCode(),
                             [&](std::uint16_t code) { return toUtf16(entries_[code].text); });
}

}  // namespace folioport::pdfwriter
