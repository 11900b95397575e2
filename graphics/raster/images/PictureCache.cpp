#include "graphics/raster/images/PictureCache.h"

#include "graphics/pictures/decodePicture.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "graphics/raster/shapes/flatten.h"

namespace folioport::graphics {
namespace {

/// Decoders halve quickly and evenly; the rest of the way is left to the rasteriser.
std::int32_t halvedTowards(std::int32_t length, double painted) {
    while (length > 1 && length - length / 2 >= painted - 0.5) length -= length / 2;
    return length;
}

WantedSize wantedSizeOf(const Picture& picture, const Matrix& matrix) {
    // A decoder knows no mask, and would mix hidden colours into those that show.
    constexpr std::int64_t mostMaskedPixels = 16'000'000;
    if (picture.mask && std::int64_t{picture.width} * picture.height <= mostMaskedPixels) return {};
    return {halvedTowards(picture.width, lengthOf({matrix.a, matrix.b})),
            halvedTowards(picture.height, lengthOf({matrix.c, matrix.d}))};
}

}  // namespace

std::shared_ptr<const Picture> PictureCache::pixelsOf(const std::shared_ptr<const Picture>& picture,
                                                      const Matrix& matrix) {
    if (picture->format != Picture::file) return picture;
    const WantedSize wanted = wantedSizeOf(*picture, matrix);
    const auto known = std::ranges::find_if(entries_, [&](const Entry& entry) {
        return entry.wantedWidth == wanted.width && entry.wantedHeight == wanted.height && entry.file.lock() == picture;
    });
    if (known != entries_.end()) {
        entries_.splice(entries_.begin(), entries_, known);
    } else {
        Picture pixels = packPixels(decodePicture(picture->bytes, wanted));
        pixels.mask = picture->mask;
        entries_.push_front({picture, wanted.width, wanted.height, std::make_shared<const Picture>(std::move(pixels))});
        keepWithinBounds();
    }
    return entries_.front().pixels;
}

/// The newest stays, however large it is.
void PictureCache::keepWithinBounds() {
    std::size_t bytes = 0, count = 0;
    entries_.remove_if([&](const Entry& entry) {
        if (entry.file.expired()) return true;
        bytes += entry.pixels->bytes.size() + (entry.pixels->mask ? entry.pixels->mask->bytes.size() : 0);
        return ++count > 1 && (bytes > capacity || count > mostPictures);
    });
}

}  // namespace folioport::graphics
