#include "components/html/reader/content/Pictures.h"

#include <algorithm>

#include "components/html/reader/formats/units.h"
#include "graphics/pictures/PictureInfo.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport::html {

using namespace document;

namespace {

Extent scaled(Extent size, double factor) { return {size.width * factor, size.height * factor}; }

}  // namespace

const PictureFile* Pictures::named(const std::string& name, const Resources& resources) {
    auto known = files_.find(name);
    if (known == files_.end()) known = files_.emplace(name, read(name, resources)).first;
    return known->second ? &*known->second : nullptr;
}

std::optional<PictureFile> Pictures::read(const std::string& name, const Resources& resources) {
    // What a browser gives a picture without a size of its own; here, a metafile.
    constexpr Extent usualSize{300 * twipsPerPixel, 150 * twipsPerPixel};
    const std::optional<Resource> resource = resources.read(name);
    const std::optional<graphics::PictureInfo> info = resource ? graphics::pictureInfo(resource->bytes) : std::nullopt;
    if (!info) return std::nullopt;
    const Extent size{1.0 * info->width * twipsPerPixel, 1.0 * info->height * twipsPerPixel};
    PictureFile file{scratch_.newFile(), RtfPicture::GetPictureType(std::string_view(resource->bytes)),
                     size.width > 0 && size.height > 0 ? size : usualSize};
    writeFile(file.path, resource->bytes);
    return file;
}

Extent wantedSize(const PictureFile& file, const ComputedStyle& style, int wholeWidth) {
    const bool hasWidth = !style.width.isAutomatic();
    const bool hasHeight = style.height.unit == Length::Unit::points;
    const double height = toTwips(style.height.value);
    const double ownWidth = hasHeight ? height * file.size.width / file.size.height : file.size.width;
    const double width = boundedWidth(hasWidth ? toTwips(style.width, wholeWidth) : ownWidth, style, wholeWidth);
    const Extent size{width, hasHeight ? height : width * file.size.height / file.size.width};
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
