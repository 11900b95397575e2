#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/text/CodePage.h"

namespace folioport::rtf {

/// Joins the pieces of a run of text: bytes in a code page, characters that `\u` names, and words for characters. It
/// leaves out the fallback that follows each `\u`.
class TextCollector {
public:
    void addBytes(std::string_view bytes, const CodePage& page);
    /// The text of a word such as `\emdash`.
    void addWord(std::string_view text);
    /// `\u` with its UTF-16 unit; `fallbackLength` bytes or words after it say the same for older programs.
    void addUnit(std::uint16_t unit, std::int64_t fallbackLength);

    /// Whether a word that stands for a character belongs to a fallback; it is used up then.
    bool skipWord();
    void endFallback() { fallbackLeft_ = 0; }

    bool empty() const { return text_.empty() && unfinished_.empty() && !highSurrogate_; }
    /// What was collected so far; clear() begins the next run.
    std::string_view text();
    void clear() { text_.clear(); }

private:
    void finishCharacter();

    std::string text_;
    std::string unfinished_;  // the beginning of a character of more than one byte
    std::uint16_t highSurrogate_ = 0;
    std::int64_t fallbackLeft_ = 0;
};

}  // namespace folioport::rtf
