#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

#include "platform/files/Descriptor.h"

namespace folioport::txt {

/// Reads a text file in blocks that end where a line ends, so that each can be decoded alone. A line that is longer
/// than a block is cut between two characters. Failures are thrown.
class LineBlocks {
public:
    LineBlocks(const std::filesystem::path& file, std::string_view encoding);

    /// The bytes hold until the next call; empty at the end of the file.
    std::string_view next();
    /// The share of the file that has been read, in millionths.
    std::int32_t progress() const;

private:
    bool readMore();
    std::size_t lastLineEnd() const;
    std::size_t lateCharacterEnd() const;

    std::filesystem::path path_;
    Descriptor file_;
    std::uint64_t size_;
    std::uint64_t position_ = 0;
    std::string encoding_;
    std::string lineFeed_;
    std::string carriageReturn_;
    std::string buffer_;
    std::size_t given_ = 0;  // of the buffer, by the last call
};

}  // namespace folioport::txt
