#include "document/docxreader/drawings/PictureFiles.h"

#include <algorithm>
#include <cmath>

#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/readPictureFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::document {
namespace {

// Room for 1,000 scans of A4 at 600 dpi. A picture of one colour takes a few KB, but long to unpack.
constexpr std::int64_t mostPixels = 40'000'000'000;
// Nothing unpacks one that claims more.
constexpr std::int64_t largestPicture = 1'000'000'000;
// Of compressed metafiles. A package of a few KB could hold thousands of the largest.
constexpr std::size_t mostUnpackedBytes = 500'000'000;

}  // namespace

PictureFiles::Known PictureFiles::lookAt(const std::filesystem::path& file) {
    // Photos can have large descriptions before their size.
    constexpr std::size_t usualStart = 4096;
    constexpr std::size_t longStart = 8 << 20;
    std::string start = readFileStart(file, usualStart);
    if (graphics::isCompressedMetafile(start)) {
        start = graphics::readPictureFile(file);
        unpackedBytes_ += start.size();
    }
    if (!graphics::pictureFormat(start)) return {};
    auto info = graphics::pictureInfo(start);
    if (!info) info = graphics::pictureInfo(readFileStart(file, longStart));
    if (!info) return {};
    return {true, RtfPicture::GetPictureType(std::string_view(start)), info->width, info->height};
}

std::unique_ptr<RtfPicture> PictureFiles::open(const std::optional<std::string>& part) {
    if (!part) return nullptr;
    const std::filesystem::path file = package_.fileOf(*part);
    const auto [entry, isNew] = known_.try_emplace(*part);
    if (isNew) {
        entry->second = lookAt(file);
        pixels_ += std::min(std::int64_t{entry->second.width} * entry->second.height, largestPicture);
        if (pixels_ > mostPixels || unpackedBytes_ > mostUnpackedBytes)
            throw Failure(errorFileFormat, "the pictures are too large together");
    }
    const Known& known = entry->second;
    if (!known.isPicture) return nullptr;

    auto picture = std::make_unique<RtfPicture>();
    picture->Type = known.type;
    picture->File = DataFile(file);
    if (known.width > 0) {
        picture->Width = known.width;
        picture->Height = known.height;
        picture->GoalWidth = known.width * twipsPerPixel;
        picture->GoalHeight = known.height * twipsPerPixel;
    }
    return picture;
}

void PictureFiles::resize(RtfPicture& picture, std::int64_t width, std::int64_t height, const PictureCrop& crop) {
    const PictureCrop used = crop.isUsable() ? crop : PictureCrop();
    const auto set = [](Number& goal, Number& first, Number& last, std::int64_t shown, double cutFirst,
                        double cutLast) {
        const double whole =
            shown > 0 ? static_cast<double>(shown) / (1 - cutFirst - cutLast) : static_cast<double>(goal.value_or(0));
        if (shown > 0) goal = std::llround(std::min(whole, 1e9));
        if (cutFirst != 0) first = std::llround(std::clamp(whole * cutFirst, -1e9, 1e9));
        if (cutLast != 0) last = std::llround(std::clamp(whole * cutLast, -1e9, 1e9));
    };
    set(picture.GoalWidth, picture.CropLeft, picture.CropRight, width, used.left, used.right);
    set(picture.GoalHeight, picture.CropTop, picture.CropBottom, height, used.top, used.bottom);
}

}  // namespace folioport::document
