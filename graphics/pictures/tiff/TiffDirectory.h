#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "graphics/pictures/Numbers.h"
#include "graphics/pictures/PictureInfo.h"

namespace folioport::graphics {

/// The tags of one picture in a TIFF file. The Exif data of JPEG and PNG files have the same form.
class TiffDirectory {
public:
    /// The file's first directory.
    explicit TiffDirectory(std::string_view file);

    /// Nothing behind the last one. Directories may form a ring.
    std::optional<TiffDirectory> next() const;

    /// Where it stands in the file, and how many bytes it takes there.
    std::uint64_t position() const { return position_; }
    std::uint64_t size() const;

    /// False for a thumbnail and for the mask of another picture.
    bool isPage() const;
    /// Of the decoded pixels, in bytes.
    std::uint64_t sizeOfPixels() const;
    /// The size is negative, or 0, in a damaged directory.
    PictureInfo info() const;

private:
    Resolution resolution() const;
    Orientation orientation() const;
    /// The position of an entry, or of the end of all.
    std::uint64_t entry(std::uint32_t index) const;
    /// The first value of a tag; 0 without it.
    double value(std::uint32_t tag) const;

    Numbers numbers_;
    std::uint64_t position_;
};

}  // namespace folioport::graphics
