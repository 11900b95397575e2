/*
 * Gathers small writes in a string and passes them to the system in larger pieces. Bytes move from
 * Write() through Flush() to writeNow(), which alone calls the system and counts what it accepted,
 * so the position is that count plus the buffer's length. The free functions run one writer from
 * opening to close().
 */
#include "platform/files/BufferedFileWriter.h"

#include <cerrno>
#include <utility>

#include <fcntl.h>

#include "platform/files/TargetFile.h"
#include "platform/object/Failure.h"

namespace folioport {

BufferedFileWriter::BufferedFileWriter(std::filesystem::path file, std::size_t capacity)
    : file_(std::move(file)),
      descriptor_(open(file_.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0666)),
      capacity_(capacity) {
    if (descriptor_ < 0 || !makeEmpty(descriptor_)) throw fileFailure(file_, errno);
}

BufferedFileWriter::BufferedFileWriter(const TargetFile& target) : BufferedFileWriter(target.path()) {
    file_ = target.target();
}

BufferedFileWriter::~BufferedFileWriter() {
    if (descriptor_ < 0) return;
    try {
        Flush();
    } catch (const Failure&) {
        // Who needs to know calls close().
    }
}

void BufferedFileWriter::Write(std::string_view bytes) {
    // What is buffered goes out first, so the order of bytes holds even when a large piece
    // bypasses the buffer. With a capacity of 100, 80 buffered bytes and 30 new ones, the 80 are
    // written and the 30 buffered.
    if (buffer_.size() + bytes.size() > capacity_) Flush();
    if (bytes.size() >= capacity_) {
        writeNow(bytes);
    } else {
        buffer_ += bytes;
    }
}

void BufferedFileWriter::Flush() {
    // A failed write isn't tried again by the destructor.
    std::string bytes = std::exchange(buffer_, {});
    writeNow(bytes);
    // Clearing keeps the allocation, which the next writes then use again.
    bytes.clear();
    buffer_ = std::move(bytes);
}

void BufferedFileWriter::close() {
    if (descriptor_ < 0) return;
    Flush();
    if (!descriptor_.close()) throw fileFailure(file_, errno);
}

void BufferedFileWriter::writeNow(std::string_view bytes) {
    if (const int error = writeAll(descriptor_, bytes)) throw fileFailure(file_, error);
    written_ += bytes.size();
}

void writeFile(const std::filesystem::path& file, std::string_view bytes) {
    BufferedFileWriter writer(file);
    writer.Write(bytes);
    writer.close();
}

void replaceFile(const std::filesystem::path& file, std::string_view bytes) {
    TargetFile target(file);
    BufferedFileWriter writer(target);
    writer.Write(bytes);
    // Closing before commit() lets a refused write throw while the target is still untouched.
    writer.close();
    target.commit();
}

}  // namespace folioport
