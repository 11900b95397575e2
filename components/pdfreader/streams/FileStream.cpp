/*
 * Reads a piece of a file in blocks that grow as reading goes on, or loads a small file whole.
 * Pieces share one descriptor, and pread takes its own offset, so they don't move each other's
 * position.
 */
#include "components/pdfreader/streams/FileStream.h"

#include <cerrno>

#include <unistd.h>

#include "components/pdfreader/streams/MemoryStream.h"
#include "platform/files/files.h"

namespace folioport::pdfreader {
namespace {

constexpr std::int64_t largestFileInMemory = 16 << 20;
constexpr std::size_t firstFileBlock = 1 << 10;  // most readers want one small object
constexpr std::size_t largestFileBlock = 64 << 10;

}  // namespace

FileStream::FileStream(const std::filesystem::path& file)
    : FileStream(std::make_shared<const Descriptor>(openRegular(file)), 0, std::nullopt) {}

FileStream::FileStream(std::shared_ptr<const Descriptor> file, std::int64_t start, std::optional<std::int64_t> end)
    : BaseStream(start, end ? *end : static_cast<std::int64_t>(sizeOf(*file))), file_(std::move(file)) {}

// At the end the last block stays as it is, since its bytes may be given back.
Bytes FileStream::blockAt(std::int64_t position, std::int64_t limit) {
    // Blocks grow from 1 KiB to 4, 16 and 64 KiB, but never reach past the limit.
    const std::size_t size =
        std::min<std::size_t>(std::clamp(buffer_.size() * 4, firstFileBlock, largestFileBlock), limit - position);
    std::vector<std::uint8_t> larger(size > buffer_.size() ? size : 0);
    ssize_t count;
    do {
        // A signal may interrupt the read before any byte arrives; then it is tried again.
        count = pread(*file_, larger.empty() ? buffer_.data() : larger.data(), size, position);
    } while (count < 0 && errno == EINTR);
    if (count <= 0) return {};
    if (!larger.empty()) buffer_ = std::move(larger);
    return Bytes(buffer_).first(count);
}

std::unique_ptr<BaseStream> openFileStream(const std::filesystem::path& file, FileReading reading) {
    auto stream = std::make_unique<FileStream>(file);
    // A file of exactly 16 MiB is still loaded whole.
    if (reading == FileReading::asNeeded || stream->endOffset() > largestFileInMemory) return stream;
    return MemoryStream::owning(readFile(file));
}

}  // namespace folioport::pdfreader
