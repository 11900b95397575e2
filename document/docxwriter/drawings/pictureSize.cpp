#include "document/docxwriter/drawings/pictureSize.h"

#include <algorithm>
#include <cmath>

#include "graphics/pictures/PictureInfo.h"
#include "platform/files/files.h"

namespace folioport::document {
namespace {

double shown(std::int64_t full, Number before, Number behind, double scale) {
    std::int64_t length = full - before.value_or(0) - behind.value_or(0);
    if (length <= 0) length = full;
    if (!(scale > 0)) scale = 100;
    return static_cast<double>(length) * scale / 100;
}

// Of the picture itself. Only metafiles need the document for it: writers disagree on the units of all others.
PictureSize ownSize(const RtfPicture& picture) {
    constexpr std::int64_t twipsPerInch = 1440, metafileUnitsPerInch = 2540;
    const std::int64_t width = picture.Width.value_or(0), height = picture.Height.value_or(0);
    if (picture.Type == RtfPicture::Emf || picture.Type == RtfPicture::Wmf || picture.Type == RtfPicture::PlaceableWmf)
        return {width * twipsPerInch / metafileUnitsPerInch, height * twipsPerInch / metafileUnitsPerInch};
    constexpr std::size_t headerSize = 1 << 20;  // colour profiles and previews may come first
    const auto info = graphics::pictureInfo(readFileStart(picture.File.path(), headerSize));
    if (!info) return {width * twipsPerPixel, height * twipsPerPixel};
    const graphics::Resolution resolution = info->resolution.shown();
    return {std::llround(info->width * twipsPerInch / resolution.x),
            std::llround(info->height * twipsPerInch / resolution.y)};
}

}  // namespace

PictureSize fullSize(const RtfPicture& picture) {
    PictureSize size{picture.GoalWidth.value_or(0), picture.GoalHeight.value_or(0)};
    if (size.width > 0 && size.height > 0) return size;
    const PictureSize own = ownSize(picture);
    if (size.width <= 0) size.width = std::max<std::int64_t>(own.width, 0);
    if (size.height <= 0) size.height = std::max<std::int64_t>(own.height, 0);
    return size;
}

PictureSize shownSize(const RtfPicture& picture) {
    constexpr double longest = 31680;  // what a page can have
    const PictureSize full = fullSize(picture);
    const double width = shown(full.width, picture.CropLeft, picture.CropRight, picture.HorizontalScale),
                 height = shown(full.height, picture.CropTop, picture.CropBottom, picture.VerticalScale),
                 largest = std::max({width, height, longest});
    return {static_cast<std::int64_t>(width * longest / largest),
            static_cast<std::int64_t>(height * longest / largest)};
}

}  // namespace folioport::document
