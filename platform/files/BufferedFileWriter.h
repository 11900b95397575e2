#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

#include "platform/files/Descriptor.h"

namespace folioport {

class TargetFile;

/// Writes a file through one buffer. Each call throws Failure (errorFileAccess, with the file's name) when the system
/// refuses; only what close() has accepted is certain to be in the file.
class BufferedFileWriter {
public:
    /// Creates or empties the file.
    explicit BufferedFileWriter(std::filesystem::path file, std::size_t capacity = 256 * 1024);
    /// Writes the successor, but failures name the target.
    explicit BufferedFileWriter(const TargetFile& target);
    BufferedFileWriter(const BufferedFileWriter&) = delete;
    BufferedFileWriter& operator=(const BufferedFileWriter&) = delete;
    ~BufferedFileWriter();

    void Write(std::string_view bytes);
    void Flush();
    void close();

    /// Bytes written so far, those in the buffer included.
    std::uint64_t GetPosition() const { return written_ + buffer_.size(); }
    const std::filesystem::path& path() const { return file_; }

private:
    void writeNow(std::string_view bytes);

    std::filesystem::path file_;
    Descriptor descriptor_;
    std::uint64_t written_ = 0;
    std::size_t capacity_;
    std::string buffer_;
};

/// Writes a small file at once; throws Failure.
void writeFile(const std::filesystem::path& file, std::string_view bytes);
/// The same for a target: after a failure the older file is as it was, and no half one is left.
void replaceFile(const std::filesystem::path& file, std::string_view bytes);

}  // namespace folioport
