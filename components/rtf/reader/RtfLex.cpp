#include "components/rtf/reader/RtfLex.h"

#include <algorithm>
#include <cerrno>
#include <cstring>

#include <unistd.h>

#include "platform/object/Failure.h"

namespace folioport::rtf {
namespace {

// A word with its number, or an escaped byte, lies inside the window when this many bytes do.
constexpr std::ptrdiff_t lookahead = 128;
constexpr std::size_t longestWord = 64;
constexpr std::int64_t largestNumber = std::int64_t{1} << 32;

constexpr bool isLetter(char byte) { return static_cast<unsigned char>((byte | 0x20) - 'a') < 26; }
constexpr bool isDigit(char byte) { return byte >= '0' && byte <= '9'; }
/// Control characters only lay out the file, but for a tab.
constexpr bool isBlank(char byte) { return static_cast<unsigned char>(byte) < ' ' && byte != '\t'; }

constexpr std::array<bool, 256> endsText = [] {
    std::array<bool, 256> result{};
    for (unsigned char byte : {'\\', '{', '}', '\r', '\n'}) result[byte] = true;
    return result;
}();

constexpr int hexDigit(char byte) {
    if (isDigit(byte)) return byte - '0';
    if (byte >= 'a' && byte <= 'f') return byte - 'a' + 10;
    if (byte >= 'A' && byte <= 'F') return byte - 'A' + 10;
    return -1;
}

}  // namespace

RtfLex::RtfLex(const std::filesystem::path& file)
    : path_(file),
      file_(openRegular(file)),
      size_(sizeOf(file_)),
      window_(std::make_unique_for_overwrite<char[]>(windowSize + 1)),
      next_(window_.get()),
      end_(window_.get()) {}

// Moves what is left to the front and reads on; false at the end of the file.
bool RtfLex::refill() {
    if (atEnd_) return false;
    const std::size_t left = end_ - next_;
    std::memmove(window_.get(), next_, left);
    ssize_t count = 0;
    do {
        count = read(file_, window_.get() + left, windowSize - left);
    } while (count < 0 && errno == EINTR);
    if (count < 0) throw fileFailure(path_, errno);
    next_ = window_.get();
    end_ = next_ + left + count;
    window_[left + count] = '\0';  // no part of a word, so that readWord() needn't look for the end
    windowEnd_ += count;
    atEnd_ = count == 0;
    return !atEnd_;
}

// False at the end of the file.
bool RtfLex::skipBlanks() {
    while (true) {
        while (next_ < end_ && (inText_ ? *next_ == '\r' || *next_ == '\n' : isBlank(*next_))) ++next_;
        if (next_ < end_) return true;
        if (!refill()) return false;
    }
}

RtfToken RtfLex::NextToken() {
    if (end_ - next_ < lookahead) refill();
    if (binaryLeft_ > 0) return readBinary();
    if (next_ == end_ || isBlank(*next_)) {
        if (!skipBlanks()) return {};
        if (end_ - next_ < lookahead) refill();
    }
    switch (*next_) {
        case '{':
            ++next_;
            inText_ = false;
            return {RtfToken::GroupStart};
        case '}':
            ++next_;
            inText_ = false;
            return {RtfToken::GroupEnd};
        case '\\': inText_ = false; return readSymbol();
        default: return readText();
    }
}

void RtfLex::skipGroup() {
    std::size_t depth = 0;
    while (binaryLeft_ > 0 || !skipBlanks() || *next_ != '}' || depth > 0) {
        const RtfToken token = NextToken();
        if (token.type == RtfToken::Eof) return;
        if (token.type == RtfToken::GroupStart) ++depth;
        if (token.type == RtfToken::GroupEnd) --depth;
    }
}

RtfToken RtfLex::readBinary() {
    const std::size_t count = std::min<std::uint64_t>(binaryLeft_, end_ - next_);
    if (count == 0) {
        binaryLeft_ = 0;
        return {};
    }
    const std::string_view bytes(next_, count);
    next_ += count;
    binaryLeft_ -= count;
    return {RtfToken::Binary, bytes};
}

RtfToken RtfLex::readText() {
    const char* start = next_;
    while (next_ < end_ && !endsText[static_cast<unsigned char>(*next_)]) ++next_;
    inText_ = next_ == end_ || *next_ == '\r' || *next_ == '\n';
    return {RtfToken::Text, {start, next_}};
}

RtfToken RtfLex::readSymbol() {
    if (end_ - next_ < 2) {  // a backslash at the end of the file
        next_ = end_;
        return {};
    }
    const char symbol = next_[1];
    if (isLetter(symbol)) return readWord();
    if (symbol == '\'') return readEscapedBytes();
    next_ += 2;
    switch (symbol) {
        case '\\':
        case '{':
        case '}': return {RtfToken::Text, {next_ - 1, 1}};
        case '*': return {RtfToken::Ignorable};
        case '\t': return {RtfToken::Word, "tab", {}, "tab"_word};
        case '\r':
            if (next_ < end_ && *next_ == '\n') ++next_;
            [[fallthrough]];
        case '\n': return {RtfToken::Word, "par", {}, "par"_word};
        default: return {RtfToken::Word, {next_ - 1, 1}, {}, addToHash(emptyTextHash, symbol)};
    }
}

RtfToken RtfLex::readWord() {
    const char* name = next_ + 1;
    const char* limit = name + longestWord;
    const char* at = name;
    WordId id = emptyTextHash;
    while (isLetter(*at) && at < limit) id = addToHash(id, *at++);
    RtfToken token{RtfToken::Word, {name, at}, {}, id};
    if (isLetter(*at)) at = passOver(isLetter, at, token);

    const bool negative = *at == '-' && isDigit(at[1]);
    if (negative) ++at;
    if (isDigit(*at)) {
        std::int64_t number = 0;
        while (isDigit(*at) && number < largestNumber) number = number * 10 + (*at++ - '0');
        if (isDigit(*at)) at = passOver(isDigit, at, token);
        token.parameter = negative ? -number : number;
    }
    next_ = *at == ' ' ? at + 1 : at;
    if (id == "bin"_word && token.parameter > 0) binaryLeft_ = *token.parameter;
    return token;
}

// Passes over letters or digits that count no more. The window may move meanwhile, so the word's name is kept.
const char* RtfLex::passOver(bool (*isPart)(char), const char* at, RtfToken& token) {
    longWord_ = token.text;
    token.text = longWord_;
    next_ = at;
    while ((next_ < end_ || refill()) && isPart(*next_)) ++next_;
    if (end_ - next_ < lookahead) refill();
    return next_;
}

// Reads `\'hh` and those that follow it at once, since text of most scripts consists of them.
RtfToken RtfLex::readEscapedBytes() {
    std::size_t count = 0;
    while (count < escaped_.size() && end_ - next_ >= 4 && next_[0] == '\\' && next_[1] == '\'') {
        const int high = hexDigit(next_[2]);
        const int low = hexDigit(next_[3]);
        if (high < 0 || low < 0) break;
        escaped_[count++] = static_cast<char>(high << 4 | low);
        next_ += 4;
    }
    if (count == 0) next_ += 2;  // no byte: what follows is text
    return {RtfToken::Text, {escaped_.data(), count}};
}

}  // namespace folioport::rtf
