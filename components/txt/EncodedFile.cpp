/*
 * Encodes UTF-8 text in one code page while writing it. UTF-8 goes out unchanged, UTF-16 is put
 * together byte by byte, and for other pages each character is looked up. canHold() makes the same
 * lookup without writing.
 */
#include "components/txt/EncodedFile.h"

#include <cstdio>

#include "components/txt/chosenCodePage.h"
#include "platform/object/Failure.h"
#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::txt {
namespace {

Failure lacking(int codePage, char32_t character) {
    std::string text = "the code page " + std::to_string(codePage) + " lacks the character \"";
    appendUtf8(text, character);
    // Room for eight digits and the final null; shorter numbers are filled up to four, as in
    // U+00E9.
    char number[sizeof "U+FFFFFFFF"];
    std::snprintf(number, sizeof number, "U+%04X", static_cast<unsigned>(character));
    return {errorFileFormat, text + "\" (" + number + ')'};
}

}  // namespace

void EncodedFile::write(std::string_view text) {
    if (codePage_ == utf8Page) {
        file_.Write(text);
    } else if (isUnicode()) {
        // The mark goes through asUtf16() too, so its bytes show the order: FF FE or FE FF.
        if (file_.GetPosition() == 0) file_.Write(asUtf16("\uFEFF"));
        file_.Write(asUtf16(text));
    } else {
        file_.Write(inCodePage(text));
    }
}

bool EncodedFile::isUnicode() const {
    return codePage_ == utf8Page || codePage_ == utf16Page || codePage_ == bigEndianUtf16Page;
}

bool EncodedFile::canHold(std::string_view text) const {
    std::string bytes;
    // The Unicode pages skip the loop. Otherwise takeCharacter() shortens the text until it is
    // empty.
    while (!isUnicode() && !text.empty())
        if (!CodePage::of(codePage_).encode(takeCharacter(text), bytes)) return false;
    return true;
}

std::string EncodedFile::asUtf16(std::string_view text) const {
    std::string bytes;
    for (const char16_t unit : toUtf16(text)) {
        const char high = static_cast<char>(unit >> 8), low = static_cast<char>(unit);
        bytes += codePage_ == utf16Page ? low : high;
        bytes += codePage_ == utf16Page ? high : low;
    }
    return bytes;
}

std::string EncodedFile::inCodePage(std::string_view text) const {
    const CodePage& page = CodePage::of(codePage_);
    std::string bytes;
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        // This throws before write() has written any of the text.
        if (!page.encode(character, bytes)) throw lacking(codePage_, character);
    }
    return bytes;
}

}  // namespace folioport::txt
