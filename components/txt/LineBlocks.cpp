/*
 * Reads a file block by block and gives out text up to the last line end in the buffer. Each
 * next() first drops what the call before gave, then reads on behind the rest. Without a line end
 * it cuts between characters, and at the end of the file it gives all that is left.
 */
#include "components/txt/LineBlocks.h"

#include <algorithm>
#include <cerrno>
#include <system_error>

#include <unistd.h>

#include "interfaces/ProgressListener.h"
#include "platform/object/Failure.h"
#include "platform/text/CodePage.h"

namespace folioport::txt {
namespace {

// In UTF-16LE a line feed is 0A 00, in UTF-16BE 00 0A.
std::string spelt(char ascii, std::string_view encoding) {
    std::string unit(encoding.starts_with("UTF-32") ? 4 : encoding.starts_with("UTF-16") ? 2 : 1, '\0');
    (encoding.ends_with("BE") ? unit.back() : unit.front()) = ascii;
    return unit;
}

}  // namespace

LineBlocks::LineBlocks(const std::filesystem::path& file, std::string_view encoding)
    : path_(file),
      file_(openRegular(file)),
      size_(sizeOf(file_)),
      encoding_(encoding),
      lineFeed_(spelt('\n', encoding)),
      carriageReturn_(spelt('\r', encoding)) {}

std::string_view LineBlocks::next() {
    buffer_.erase(0, given_);
    // Reading nothing also counts as the end, in case the file has become shorter than size_.
    const bool isLast = !readMore() || position_ == size_;
    given_ = isLast ? buffer_.size() : lastLineEnd();
    if (given_ == 0 && !isLast) given_ = lateCharacterEnd();
    return {buffer_.data(), given_};
}

std::int32_t LineBlocks::progress() const {
    return static_cast<std::int32_t>(position_ * wholeProgress / std::max<std::uint64_t>(size_, 1));
}

bool LineBlocks::readMore() {
    constexpr std::uint64_t blockSize = 64 * 1024;
    const std::size_t before = buffer_.size();
    buffer_.resize(before + std::min(blockSize, size_ - position_));
    const ssize_t count = TEMP_FAILURE_RETRY(read(file_, buffer_.data() + before, buffer_.size() - before));
    if (count < 0) throw Failure(errorFileAccess, path_.string() + ": " + std::generic_category().message(errno));
    // read() may bring less than was asked for.
    buffer_.resize(before + count);
    position_ += count;
    return count > 0;
}

// The place behind it, or 0. A carriage return at the very end may be half of one.
std::size_t LineBlocks::lastLineEnd() const {
    const std::size_t unit = lineFeed_.size();
    // Only whole units are compared, so a 0A that is half of another UTF-16 character isn't taken
    // for a line feed.
    const std::size_t last = buffer_.size() / unit * unit;
    for (std::size_t end = last; end > 0; end -= unit) {
        const std::string_view character(buffer_.data() + end - unit, unit);
        if (character == lineFeed_ || (character == carriageReturn_ && end != last)) return end;
    }
    return 0;
}

// A character that is cut can't be decoded. The very last one stays behind, as it may be a carriage return.
std::size_t LineBlocks::lateCharacterEnd() const {
    constexpr std::size_t longestCharacter = 4;
    const std::size_t unit = lineFeed_.size();
    // Leaves off more and more until the end decodes. If UTF-8 text ends in E2 82, the start of a
    // three-byte character, one byte less still fails and two less works. The start is never
    // empty, as an empty view would mean the end of the file.
    for (std::size_t rest = unit; rest <= longestCharacter && rest < buffer_.size(); rest += unit) {
        const std::string_view start(buffer_.data(), buffer_.size() - rest);
        if (!decodeText(start, encoding_).ends_with("\uFFFD")) return start.size();
    }
    return buffer_.size();
}

}  // namespace folioport::txt
