#include "components/html/reader/content/Pictures.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "components/html/reader/formats/units.h"
#include "graphics/pictures/decodePicture.h"
#include "graphics/pictures/encodeUpright.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/memory/RoomForPixels.h"
#include "platform/object/Failure.h"

namespace folioport::html {

using namespace document;

namespace {

Extent scaled(Extent size, double factor) { return {size.width * factor, size.height * factor}; }

}  // namespace

const PictureFile* Pictures::named(const std::string& name, const Resources& resources, bool isTurned) {
    const auto [known, isNew] = files_.try_emplace({name, isTurned});
    if (isNew) known->second = read(name, resources, isTurned);
    return known->second ? &*known->second : nullptr;
}

std::optional<PictureFile> Pictures::read(const std::string& name, const Resources& resources, bool isTurned) {
    // What a browser gives a picture without a size of its own; here, a metafile.
    constexpr Extent usualSize{300 * twipsPerPixel, 150 * twipsPerPixel};
    std::optional<Resource> resource = resources.read(name);
    std::optional<graphics::PictureInfo> info = resource ? graphics::pictureInfo(resource->bytes) : std::nullopt;
    if (!info) return std::nullopt;
    if (isTurned && !info->orientation.isUpright()) turnUpright(resource->bytes, *info);
    const Extent size{1.0 * info->width * twipsPerPixel, 1.0 * info->height * twipsPerPixel};
    PictureFile file{scratch_.newFile(), RtfPicture::GetPictureType(std::string_view(resource->bytes)),
                     size.width > 0 && size.height > 0 ? size : usualSize};
    writeFile(file.path, resource->bytes);
    return file;
}

/// A damaged picture stays as it is. So do nearly empty ones after the first, as a small book could hold thousands.
void Pictures::turnUpright(std::string& bytes, graphics::PictureInfo& info) try {
    constexpr std::int64_t mostPixelsOfByte = 10, mostEmptyPixels = 300'000'000;
    const std::int64_t pixels = std::int64_t{info.width} * info.height;
    emptyPixels_ += std::max<std::int64_t>(pixels - mostPixelsOfByte * std::ssize(bytes), 0);
    if (emptyPixels_ > mostEmptyPixels) return;

    constexpr double longestSide = 4096;  // more than paper shows
    const double scale = std::min(longestSide / std::max(info.width, info.height), 1.0);
    const graphics::WantedSize wanted{static_cast<std::int32_t>(std::lround(info.width * scale)),
                                      static_cast<std::int32_t>(std::lround(info.height * scale))};
    const RoomForPixels room(std::int64_t{wanted.width} * wanted.height, {});
    bytes = graphics::encodeUpright(graphics::decodePixels(bytes, wanted), info);
    if (info.orientation.transposes) std::swap(info.width, info.height);
} catch (const Failure&) {
}

Extent wantedSize(const PictureFile& file, const ComputedStyle& style, int wholeWidth) {
    const bool hasWidth = !style.width.isAutomatic();
    const bool hasHeight = style.height.unit == Length::Unit::points;
    const double height = toTwips(style.height.value);
    const double ratio = style.aspectRatio > 0 ? style.aspectRatio : file.size.width / file.size.height;
    const double ownWidth = hasHeight ? height * ratio : file.size.width;
    const double width = boundedWidth(hasWidth ? toTwips(style.width, wholeWidth) : ownWidth, style, wholeWidth);
    const Extent size{width, hasHeight ? height : width / ratio};
    const double highest = style.maxHeight.unit == Length::Unit::points ? toTwips(style.maxHeight.value) : 0;
    const double share = highest > 0 ? std::min(highest / size.height, 1.0) : 1;
    if (style.objectFit == ObjectFit::cover) return {size.width, size.height * share};
    if (style.objectFit == ObjectFit::contain)
        return scaled(file.size, std::min(size.width / file.size.width, size.height * share / file.size.height));
    return scaled(size, share);
}

std::unique_ptr<RtfShape> pictureShape(const PictureFile& file, Extent size, Extent room, bool isCropped) {
    const double excess = std::max({size.width / room.width, size.height / room.height, 1.0});
    auto shape = std::make_unique<RtfShape>();
    shape->PictureHolder = true;
    shape->InLine = 1;
    shape->ShapeType = RtfShape::PictureFrame;
    shape->Left = shape->Top = 0;
    shape->Right = std::max<std::int64_t>(std::lround(size.width / excess), twipsPerPixel);
    shape->Bottom = std::max<std::int64_t>(std::lround(size.height / excess), twipsPerPixel);
    shape->Picture = std::make_unique<RtfPicture>(RtfPicture{
        .Type = file.type, .GoalWidth = shape->Right, .GoalHeight = shape->Bottom, .File = DataFile(file.path)});
    if (isCropped) {
        const double coverage = std::max(*shape->Right / file.size.width, *shape->Bottom / file.size.height);
        const Extent whole = scaled(file.size, coverage);
        RtfPicture& picture = *shape->Picture;
        picture.GoalWidth = std::lround(whole.width);
        picture.GoalHeight = std::lround(whole.height);
        picture.CropLeft = picture.CropRight = std::lround((whole.width - *shape->Right) / 2);
        picture.CropTop = picture.CropBottom = std::lround((whole.height - *shape->Bottom) / 2);
    }
    return shape;
}

}  // namespace folioport::html
