#pragma once

#include <filesystem>

#include <sys/types.h>

namespace folioport {

/// Where the links end; nothing needs to stand there yet.
std::filesystem::path followLinks(std::filesystem::path path);

/// Replaces a file only when its successor is complete: the new one is written beside its place and takes it on
/// commit(), with the rights of the file it replaces, or those of any new file. A link is followed. Without commit()
/// the older file stays as it was.
class TargetFile {
public:
    /// Throws Failure (errorFileAccess) when nothing can be written there: the folder is missing or read-only, the file
    /// is write-protected, or a folder or device stands in its place.
    explicit TargetFile(const std::filesystem::path& target);
    TargetFile(const TargetFile&) = delete;
    TargetFile& operator=(const TargetFile&) = delete;
    ~TargetFile();

    /// The file to write to; it exists and is empty. It has the target's extension.
    const std::filesystem::path& path() const { return temporary_; }
    /// The file to replace, where links end.
    const std::filesystem::path& target() const { return target_; }
    void commit();

private:
    std::filesystem::path target_;
    std::filesystem::path temporary_;
    mode_t mode_ = 0;
};

}  // namespace folioport
