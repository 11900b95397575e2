#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include <tiffio.h>

namespace folioport::graphics {

/// A file as the TIFF library wants to see it. The library's own messages are dropped.
class TiffFile {
public:
    /// Reads from memory, at the directory that stands at `position`. Throws Failure (errorFileFormat).
    TiffFile(std::string_view bytes, std::uint64_t position);
    /// Appends all that the library writes to `output`, where it can't go back: good for pixels, not for directories.
    explicit TiffFile(std::string& output);
    /// Writes a file. Throws Failure (errorFileAccess).
    explicit TiffFile(const std::filesystem::path& file);
    TiffFile(const TiffFile&) = delete;
    TiffFile& operator=(const TiffFile&) = delete;

    operator TIFF*() const { return tiff_.get(); }

    /// The value of a tag, or its default, or 0.
    template <class Number>
    Number field(std::uint32_t tag) const {
        Number value = 0;
        TIFFGetFieldDefaulted(tiff_.get(), tag, &value);
        return value;
    }

private:
    struct Closer {
        void operator()(TIFF* tiff) const { TIFFClose(tiff); }
    };

    void openInMemory(const char* mode);

    std::string_view bytes_;
    std::string* output_ = nullptr;
    std::uint64_t position_ = 0;
    std::unique_ptr<TIFF, Closer> tiff_;
};

}  // namespace folioport::graphics
