#include "components/docxrenderer/page/addPictureMark.h"

#include "components/docxrenderer/thresholds.h"
#include "graphics/pictures/PictureInfo.h"
#include "graphics/raster/images/PictureScaler.h"
#include "graphics/raster/shapes/flatten.h"

namespace folioport::docxrenderer {
namespace {

/// Of files, only a JPEG tells so without being decoded.
bool isKnownAsOpaque(const Picture& picture) {
    return graphics::PictureScaler::isOpaque(picture) &&
           (picture.format != Picture::file || graphics::pictureFormat(picture.bytes) == graphics::PictureFormat::jpeg);
}

bool abut(const graphics::Box& one, const graphics::Box& other) {
    const auto agree = [](double first, double second) { return std::abs(first - second) <= threshold::stripGap; };
    return agree(one.x, other.x) && agree(one.right(), other.right()) &&
           (agree(one.bottom(), other.y) || agree(other.bottom(), one.y));
}

bool joinWithStripBefore(DrawnPage& page, const Mark& mark) {
    if (page.marks.empty() || !page.marks.back().isPicture) return false;
    Mark& before = page.marks.back();
    PlacedPicture& strips = page.pictures[before.picture];
    if (!strips.isPlain || before.order + strips.laterStrips + 1 != mark.order || !abut(before.box, mark.box))
        return false;
    before.box = before.box.joined(mark.box);
    before.hidesBox = before.hidesBox && mark.hidesBox;
    ++strips.laterStrips;
    return true;
}

}  // namespace

void addPictureMark(DrawnPage& page, const std::shared_ptr<const Picture>& picture, const graphics::Matrix& place,
                    std::uint8_t alpha, const ClipArea& clip, std::uint32_t order) {
    const bool isPlain =
        alpha == 255 && clip.isRectangle && picture->format != Picture::stencil && graphics::keepsUpright(place);
    Mark mark{.box = place.around({0, 0, 1, 1}),
              .order = order,
              .hidesBox = isPlain && isKnownAsOpaque(*picture),
              .isPicture = true,
              .picture = static_cast<std::uint32_t>(page.pictures.size())};
    if (alpha == 0 || !clip.crop(mark.box) || (isPlain && joinWithStripBefore(page, mark))) return;
    page.marks.push_back(mark);
    page.pictures.push_back({picture, place, isPlain});
}

}  // namespace folioport::docxrenderer
