/*
 * Finds out which way text runs, first by cheap tests on its characters and, where those don't
 * settle it, by the component CKwTextDirections. ofLine joins the two: it returns the default
 * object for plain left-to-right lines and otherwise picks a base direction for the constructor,
 * which has the whole paragraph resolved and keeps the result.
 */
#include "document/model/text/TextDirections.h"

#include "platform/object/Failure.h"
#include "platform/object/create.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

/// The blocks that Unicode keeps for scripts from right to left.
bool isRightToLeft(char32_t character) {
    // Each upper bound is exclusive, so U+FEFF, the byte order mark, is no letter.
    return (character >= 0x590 && character < 0x900) || (character >= 0xFB1D && character < 0xFE00) ||
           (character >= 0xFE70 && character < 0xFEFF) || (character >= 0x10800 && character < 0x11000) ||
           (character >= 0x1E800 && character < 0x1F000);
}

/// Of a character in UTF-8.
bool mayBeginRightToLeft(unsigned char byte) { return (byte >= 0xD6 && byte <= 0xE0) || byte == 0xEF || byte == 0xF0; }

/// All but signs, roughly.
bool isLeftToRight(char32_t character) {
    // Setting bit 0x20 folds capitals onto small letters: 'A' is 0x41 and becomes 0x61, 'a'.
    if (character < 0xC0) return (character | 0x20) >= 'a' && (character | 0x20) <= 'z';
    return !isRightToLeft(character) && (character < 0x2000 || character > 0x303F) && character < 0xFB00;
}

}  // namespace

bool hasRightToLeftLetter(std::string_view text) {
    // One sweep over the bytes, without a branch, tells nearly every text that has none.
    unsigned char mayHave = 0;
    for (const unsigned char byte : text) mayHave |= mayBeginRightToLeft(byte);
    if (!mayHave) return false;
    // A lead byte is only a hint: 0xE0 also begins Devanagari from U+0900, so the character is
    // decoded before it counts. Continuation bytes never match, so decoding starts at a lead byte.
    while (!(text = {std::ranges::find_if(text, mayBeginRightToLeft), text.end()}).empty())
        if (isRightToLeft(takeCharacter(text))) return true;
    return false;
}

std::optional<bool> beginsRightToLeft(std::string_view text) {
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        if (isRightToLeft(character)) return true;
        if (isLeftToRight(character)) return false;
    }
    return std::nullopt;
}

bool isMostlyRightToLeft(std::string_view text) {
    if (!hasRightToLeftLetter(text)) return false;
    // Signed, because left-to-right letters take it below zero. Three Hebrew and two Latin letters
    // give 1, so true; a tie gives false.
    std::ptrdiff_t balance = 0;
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        balance += isRightToLeft(character) - isLeftToRight(character);
    }
    return balance > 0;
}

TextDirections::TextDirections(std::string_view paragraph, bool isRightToLeft) : isRightToLeft_(isRightToLeft) {
    constexpr std::string_view className = "CKwTextDirections";
    const auto algorithm = create<IKwTextDirections>(className);
    if (!algorithm)
        throw Failure(errorUnexpected, whyNotCreated(className, "the component CKwTextDirections is missing"));
    resolved_ = algorithm->Resolve(paragraph, isRightToLeft);
}

TextDirections TextDirections::ofLine(std::string_view line, bool isTextRightToLeft) {
    const bool hasSuchLetter = hasRightToLeftLetter(line);
    // Leaves before the component is created.
    if (!hasSuchLetter && !isTextRightToLeft) return {};
    const std::optional<bool> begin = beginsRightToLeft(line);
    // In left-to-right text this point is reached only with a right-to-left letter in the line, so
    // begin has a value. In right-to-left text only a line whose letters are all left-to-right
    // gets that direction.
    return {line, isTextRightToLeft ? hasSuchLetter || !begin : *begin};
}

}  // namespace folioport::document
