#include "components/image/loading/PictureSource.h"

#include <algorithm>

#include "components/common/pageFailure.h"
#include "graphics/drawing/geometry.h"
#include "graphics/pictures/decodePicture.h"
#include "graphics/pictures/encodeUpright.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "graphics/pictures/tiff/decodeTiff.h"
#include "platform/files/files.h"
#include "platform/memory/RoomForPixels.h"
#include "platform/object/Failure.h"

namespace folioport::image {

namespace {

using graphics::PictureFormat;
using graphics::PictureInfo;

std::shared_ptr<const Picture> fileOf(std::string bytes) {
    const PictureInfo info = graphics::pictureInfo(bytes).value_or(PictureInfo{});
    return std::make_shared<const Picture>(Picture{Picture::file, info.width, info.height, std::move(bytes)});
}

PageSize uprightSize(const Picture& picture, const PictureInfo& info) {
    const auto [dpiX, dpiY] = info.resolution.shown();
    const double width = picture.width * graphics::millimetresPerInch / dpiX,
                 height = picture.height * graphics::millimetresPerInch / dpiY;
    return info.orientation.transposes ? PageSize{height, width, dpiY, dpiX} : PageSize{width, height, dpiX, dpiY};
}

/// `pixels` count only when they must be turned.
LoadedPicture loadedPicture(std::shared_ptr<const Picture> file, const PictureInfo& info, const Picture& pixels,
                            const std::stop_token& stop) {
    LoadedPicture loaded{{file, info.orientation, uprightSize(*file, info)}, file};
    if (info.orientation.isUpright()) return loaded;
    const graphics::Resolution resolution{loaded.page.size.dpiX, loaded.page.size.dpiY};
    loaded.upright = fileOf(graphics::encodeUpright(pixels, info, resolution, stop));
    return loaded;
}

LoadedPicture asPng(const Picture& pixels, const PictureInfo& info, const std::stop_token& stop) {
    return loadedPicture(fileOf(graphics::encodePng(pixels, info.resolution, stop)), info, pixels, stop);
}

}  // namespace

PictureSource::PictureSource(const std::filesystem::path& file)
    : file_(fileOf(readFile(file))), format_(graphics::pictureFormat(file_->bytes)) {
    if (format_ == PictureFormat::tiff) tiffPages_ = graphics::tiffPages(file_->bytes);
}

std::int32_t PictureSource::pageCount() const { return std::max(static_cast<std::int32_t>(tiffPages_.size()), 1); }

LoadedPicture PictureSource::read(std::int32_t page, const std::stop_token& stop) {
    if (!format_)
        return asPng(graphics::packPixels(graphics::decodeTga(file_->bytes, stop), stop), {PictureFormat::png}, stop);
    return format_ == PictureFormat::tiff ? readTiffPage(page, stop) : keepBytes(stop);
}

LoadedPicture PictureSource::readTiffPage(std::int32_t page, const std::stop_token& stop) try {
    // Thousands of pages of a small file can name the same pixels. Pages with some of their own hardly pack better than
    // 1,100 times.
    const auto checkGrowth = [&](std::uint64_t size, std::uint64_t mostGrowth, std::uint64_t alwaysAllowed) {
        if (size > mostGrowth * file_->bytes.size() + alwaysAllowed)
            throw Failure(errorFileFormat, "the pages are far larger than their file");
    };
    const graphics::TiffDirectory& directory = tiffPages_[page];
    const std::uint64_t size = directory.sizeOfPixels();
    checkGrowth(unpackedSize_ += size, 1100, 128 << 20);
    constexpr std::int64_t bytesInRoomOfPixel = 6;  // the encoder needs some too
    const RoomForPixels room(size / bytesInRoomOfPixel, stop);
    const Picture pixels = graphics::decodeTiffPage(file_->bytes, directory, stop);
    PictureInfo info = directory.info();
    // A very large one was reduced.
    info.resolution.x *= 1.0 * pixels.width / info.width;
    info.resolution.y *= 1.0 * pixels.height / info.height;
    LoadedPicture loaded = asPng(pixels, info, stop);
    checkGrowth(convertedSize_ += loaded.page.picture->bytes.size(), 100, 16 << 20);
    return loaded;
} catch (const Failure& failure) {
    throw common::pageFailure(page, failure);
}

LoadedPicture PictureSource::keepBytes(const std::stop_token& stop) const {
    const std::optional<PictureInfo> info = graphics::pictureInfo(file_->bytes);
    if (!info) throw Failure(errorFileFormat, "picture: its header is damaged");
    // Damage is to show now, also where no pixel is needed.
    constexpr graphics::WantedSize sample{1, 1};
    const auto wanted = info->orientation.isUpright() ? sample : graphics::WantedSize{};
    return loadedPicture(file_, *info, graphics::packPixels(graphics::decodePicture(file_->bytes, wanted, stop), stop),
                         stop);
}

}  // namespace folioport::image
