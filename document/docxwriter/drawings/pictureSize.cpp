#include "document/docxwriter/drawings/pictureSize.h"

#include <algorithm>

#include "graphics/pictures/PictureInfo.h"
#include "platform/files/files.h"

namespace folioport::document {
namespace {

constexpr std::int64_t longest = 31680;  // what a page can have

std::int64_t shown(std::int64_t full, Number before, Number behind, double scale) {
    std::int64_t length = full - before.value_or(0) - behind.value_or(0);
    if (length <= 0) length = full;
    if (!(scale > 0)) scale = 100;
    return static_cast<std::int64_t>(std::min(static_cast<double>(length) * scale / 100, double{longest}));
}

}  // namespace

PictureSize fullSize(const RtfPicture& picture) {
    const bool isMetafile =
        picture.Type == RtfPicture::Emf || picture.Type == RtfPicture::Wmf || picture.Type == RtfPicture::PlaceableWmf;
    const auto length = [&](Number goal, Number own) -> std::int64_t {
        if (goal > 0) return *goal;
        if (!(own > 0)) return 0;
        return isMetafile ? *own * 1440 / 2540 : *own * twipsPerPixel;
    };
    PictureSize size{length(picture.GoalWidth, picture.Width), length(picture.GoalHeight, picture.Height)};
    if ((size.width == 0 || size.height == 0) && !isMetafile) {
        constexpr std::size_t headerSize = 1 << 20;  // colour profiles and previews may come first
        if (const auto info = graphics::pictureInfo(readFileStart(picture.File.path(), headerSize))) {
            if (size.width == 0) size.width = info->width * twipsPerPixel;
            if (size.height == 0) size.height = info->height * twipsPerPixel;
        }
    }
    return size;
}

PictureSize shownSize(const RtfPicture& picture) {
    const PictureSize full = fullSize(picture);
    return {shown(full.width, picture.CropLeft, picture.CropRight, picture.HorizontalScale),
            shown(full.height, picture.CropTop, picture.CropBottom, picture.VerticalScale)};
}

}  // namespace folioport::document
