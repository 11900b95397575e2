#pragma once

#include <filesystem>
#include <string_view>

namespace folioport {

/// The bytes of a regular file, which the system reads only as far as they are used.
class MappedFile {
public:
    /// Throws Failure (errorFileAccess).
    explicit MappedFile(const std::filesystem::path& file);
    MappedFile(const MappedFile&) = delete;
    MappedFile& operator=(const MappedFile&) = delete;
    ~MappedFile();

    std::string_view bytes() const { return bytes_; }

private:
    std::string_view bytes_;
};

}  // namespace folioport
