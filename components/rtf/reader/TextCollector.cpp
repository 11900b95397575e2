/*
 * Builds UTF-8 text out of code page bytes, ready words and UTF-16 units. A character may come in
 * pieces, so the bytes of an incomplete one or a lone high surrogate wait until the next piece
 * completes them or other input ends them. addUnit() sets how much fallback follows, and
 * addBytes() and skipWord() use that count up.
 */
#include "components/rtf/reader/TextCollector.h"

#include <algorithm>

#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {

void TextCollector::addBytes(std::string_view bytes, const CodePage& page) {
    if (fallbackLeft_ > 0) {
        const std::size_t skipped = std::min<std::uint64_t>(fallbackLeft_, bytes.size());
        fallbackLeft_ -= skipped;
        bytes.remove_prefix(skipped);
    }
    if (bytes.empty()) return;
    if (highSurrogate_) finishCharacter();
    if (unfinished_.empty()) {
        bytes.remove_prefix(page.decode(bytes, text_));
        unfinished_ = bytes;
    } else {
        unfinished_ += bytes;
        // decode() returns the number of bytes it has used; what is left waits for the next call.
        unfinished_.erase(0, page.decode(unfinished_, text_));
    }
}

void TextCollector::addWord(std::string_view text) {
    if (skipWord()) return;
    finishCharacter();
    text_ += text;
}

void TextCollector::addUnit(std::uint16_t unit, std::int64_t fallbackLength) {
    const bool isHigh = unit >= 0xD800 && unit < 0xDC00;
    const bool isLow = unit >= 0xDC00 && unit < 0xE000;
    if (isLow && highSurrogate_) {
        // 0xD83D and then 0xDE00 give 0x10000 + 0xF400 + 0x200 = 0x1F600.
        appendUtf8(text_, 0x10000 + ((highSurrogate_ - 0xD800) << 10) + (unit - 0xDC00));
        highSurrogate_ = 0;
    } else {
        finishCharacter();
        if (isHigh) {
            highSurrogate_ = unit;
        } else {
            appendUtf8(text_, unit);
        }
    }
    fallbackLeft_ = fallbackLength;
}

bool TextCollector::skipWord() {
    if (fallbackLeft_ <= 0) return false;
    --fallbackLeft_;
    return true;
}

std::string_view TextCollector::text() {
    finishCharacter();
    return text_;
}

// Half a character stays one: nothing that follows completes it.
void TextCollector::finishCharacter() {
    if (highSurrogate_ || !unfinished_.empty()) appendUtf8(text_, replacementCharacter);
    highSurrogate_ = 0;
    unfinished_.clear();
}

}  // namespace folioport::rtf
