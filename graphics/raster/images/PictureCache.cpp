#include "graphics/raster/images/PictureCache.h"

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

PictureCache& PictureCache::ofProcess() {
    static PictureCache cache;
    return cache;
}

std::shared_ptr<const Picture> PictureCache::pixelsOf(const std::shared_ptr<const Picture>& picture,
                                                      const Matrix& matrix) {
    if (picture->format != Picture::file) return picture;
    const WantedSize wanted = wantedSizeOf(*picture, matrix);
    if (auto known = find(picture, wanted)) return known;
    const auto pixels = std::make_shared<Picture>(packPixels(decodePicture(picture->bytes, wanted)));
    pixels->mask = picture->mask;
    keep({picture, wanted, pixels});
    return pixels;
}

std::shared_ptr<const Picture> PictureCache::find(const std::shared_ptr<const Picture>& file, WantedSize wanted) {
    const std::lock_guard lock(mutex_);
    const auto known = std::ranges::find_if(entries_, [&](const Entry& entry) {
        return entry.wanted.width == wanted.width && entry.wanted.height == wanted.height && entry.file.lock() == file;
    });
    if (known == entries_.end()) return nullptr;
    entries_.splice(entries_.begin(), entries_, known);
    return known->pixels;
}

void PictureCache::keep(Entry newest) {
    const auto bytesOf = [](const Picture& pixels) {
        return pixels.bytes.size() + (pixels.mask ? pixels.mask->bytes.size() : 0);
    };
    if (bytesOf(*newest.pixels) > capacity) return;
    const std::lock_guard lock(mutex_);
    entries_.push_front(std::move(newest));
    std::size_t bytes = 0, count = 0;
    entries_.remove_if([&](const Entry& entry) {
        return entry.file.expired() || (bytes += bytesOf(*entry.pixels)) > capacity || ++count > mostPictures;
    });
}

}  // namespace folioport::graphics
