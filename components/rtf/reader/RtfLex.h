#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "components/rtf/words/Word.h"
#include "platform/files/Descriptor.h"

namespace folioport::rtf {

struct RtfToken {
    enum Type : std::uint8_t { Eof, Word, Ignorable, Text, Binary, GroupStart, GroupEnd };

    Type type = Eof;
    std::string_view text;  // the name of a word, or bytes as the file has them; holds until the next token
    Number parameter;       // of a word
    WordId id = 0;          // of a word
};

/// Cuts an RTF file into tokens: a window slides over the file, and tokens are views into it.
///
/// Bytes from `\'hh` come as text. A long run of text comes in pieces, as do the bytes of `\binN`. `\*` is Ignorable.
class RtfLex {
public:
    /// Throws Failure when the file can't be opened.
    explicit RtfLex(const std::filesystem::path& file);

    RtfToken NextToken();
    /// Goes to the brace that closes the current group, which is the next token.
    void skipGroup();

    std::uint64_t position() const { return windowEnd_ - (end_ - next_); }
    std::uint64_t size() const { return size_; }

private:
    static constexpr std::size_t windowSize = 256 * 1024;

    bool refill();
    bool skipBlanks();
    RtfToken readBinary();
    RtfToken readText();
    RtfToken readWord();
    RtfToken readSymbol();
    const char* passOver(bool (*isPart)(char), const char* at, RtfToken& token);
    RtfToken readEscapedBytes();

    std::filesystem::path path_;
    Descriptor file_;
    std::uint64_t size_;
    std::uint64_t windowEnd_ = 0;  // as a position in the file
    std::unique_ptr<char[]> window_;
    const char* next_;
    const char* end_;
    std::uint64_t binaryLeft_ = 0;
    bool atEnd_ = false;
    bool inText_ = false;  // a line break has interrupted a run of text
    std::string longWord_;
    std::array<char, 256> escaped_;
};

}  // namespace folioport::rtf
