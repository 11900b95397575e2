#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include <tiffio.h>

namespace folioport::rarepictures {

/// A file as the TIFF library wants to see it. The library's own messages are dropped.
class TiffFile {
public:
    /// Reads from memory, at the directory that stands at `position`. Throws Failure (errorFileFormat), also for a
    /// picture that is too large.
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

    std::int32_t width() const { return field<std::int32_t>(TIFFTAG_IMAGEWIDTH); }
    std::int32_t height() const { return field<std::int32_t>(TIFFTAG_IMAGELENGTH); }
    /// The rows of a strip or a tile, at most those of the picture.
    std::uint32_t bandHeight() const;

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

void requireSoundTiff(bool isSound);

}  // namespace folioport::rarepictures
