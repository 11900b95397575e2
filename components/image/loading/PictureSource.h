#pragma once

#include <atomic>
#include <filesystem>
#include <memory>
#include <stop_token>
#include <vector>

#include "components/image/loading/PicturePages.h"
#include "graphics/pictures/tiff/TiffDirectory.h"

namespace folioport::image {

struct LoadedPicture {
    PicturePage page;
    std::shared_ptr<const Picture> upright;  // the page's own file, or a turned copy
};

/// A picture file as pages. JPEG, PNG and GIF keep their bytes; TGA and the pages of a TIFF become PNG.
class PictureSource {
public:
    explicit PictureSource(const std::filesystem::path& file);

    std::int32_t pageCount() const;
    /// Any thread may call this. Throws Failure (errorFileFormat) for a damaged picture, and Cancelled.
    LoadedPicture read(std::int32_t page, const std::stop_token& stop);

private:
    LoadedPicture readTiffPage(std::int32_t page, const std::stop_token& stop);
    LoadedPicture keepBytes(const std::stop_token& stop) const;

    std::shared_ptr<const Picture> file_;
    std::optional<graphics::PictureFormat> format_;  // none for TGA
    std::vector<graphics::TiffDirectory> tiffPages_;
    std::atomic<std::uint64_t> unpackedSize_ = 0;  // of the pages so far
    std::atomic<std::uint64_t> convertedSize_ = 0;
};

}  // namespace folioport::image
