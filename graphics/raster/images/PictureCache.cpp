/*
 * Gives painters pictures in plain pixels at about the size needed, and remembers the results.
 * pixelsOf() works out the wanted sizes of picture and mask, which form the key together with the
 * source. find() looks the key up; on a miss the result is made and passed to keep(). Only those
 * two take the lock, so slow decoding holds up no other thread, and two threads that miss together
 * both do the work.
 */
#include "graphics/raster/images/PictureCache.h"

#include "graphics/drawing/makePicture.h"
#include "graphics/pictures/costOfDecoding.h"
#include "graphics/raster/images/PictureScaler.h"
#include "graphics/raster/shapes/flatten.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {
namespace {

/// Decoders halve quickly and evenly; the rest of the way is left to the rasteriser.
std::int32_t halvedTowards(std::int32_t length, double painted) {
    while (length > 1 && length - length / 2 >= painted - 0.5) length -= length / 2;
    // 1000 towards 240 goes to 500 and then 250, and stops there, as 125 would be too small.
    return length;
}

WantedSize wantedSizeOf(const Picture& picture, const Matrix& matrix) {
    // A decoder knows no mask, and would mix hidden colours into those that show.
    constexpr std::int64_t mostMaskedPixels = 16'000'000;
    if (picture.mask && pixelCountOf(picture) <= mostMaskedPixels) return {};
    return {halvedTowards(picture.width, lengthOf({matrix.a, matrix.b})),
            halvedTowards(picture.height, lengthOf({matrix.c, matrix.d}))};
}

/// Nothing for a mask that is used as it is.
WantedSize wantedSizeOfMask(const Picture& picture, const Matrix& matrix) {
    constexpr double samplesInPixel = 2;  // across and down, so that shrinking twice blurs little
    constexpr std::int64_t leastGain = 16;
    if (!picture.mask || !isSound(picture)) return {};
    const WantedSize wanted{halvedTowards(picture.mask->width, samplesInPixel * lengthOf({matrix.a, matrix.b})),
                            halvedTowards(picture.mask->height, samplesInPixel * lengthOf({matrix.c, matrix.d}))};
    // A mask of 4800 x 4800 has 23,040,000 samples, a sixteenth of which is 1,440,000. Painted at
    // 300 x 300 it wants 600 x 600, but a picture of 1000 x 1000 raises the need to 1,000,000.
    // That is still within the limit, so the mask shrinks.
    const std::int64_t needed = std::max(pixelCountOf(picture), std::int64_t{wanted.width} * wanted.height);
    return needed <= pixelCountOf(*picture.mask) / leastGain ? wanted : WantedSize();
}

Picture shrunkMask(const Picture& mask, WantedSize size, const std::stop_token& stop) {
    PictureScaler scaler(mask, nullptr, {0, 1.0 * size.width, 0, size.width}, {0, 1.0 * size.height, 0, size.height},
                         stop);
    Picture shrunk{Picture::gray, size.width, size.height};
    shrunk.bytes.reserve(pixelCountOf(shrunk));
    for (std::int32_t y = 0; y < size.height; ++y) {
        for (const Rgba color : scaler.row(y)) shrunk.bytes += static_cast<char>(color.red);
        // Throwing drops the half-made mask before keep() could store it.
        if (stop.stop_requested()) throw Cancelled();
    }
    return shrunk;
}

}  // namespace

PictureCache& PictureCache::ofProcess() {
    static PictureCache cache;
    return cache;
}

std::shared_ptr<const Picture> PictureCache::pixelsOf(const std::shared_ptr<const Picture>& picture,
                                                      const Matrix& matrix, const std::stop_token& stop,
                                                      const Workload& work) {
    constexpr double costOfMaskPixel = 0.5;
    const bool isFile = picture->format == Picture::file;
    const WantedSize wanted = isFile ? wantedSizeOf(*picture, matrix) : WantedSize();
    const WantedSize wantedOfMask = wantedSizeOfMask(*picture, matrix);
    const bool shrinksMask = wantedOfMask != WantedSize();
    if (!isFile && !shrinksMask) return picture;
    if (auto known = find(picture, wanted, wantedOfMask)) return known;
    if (isFile) work.count(costOfDecoding(picture->bytes));
    if (shrinksMask) work.count(costOfMaskPixel * pixelCountOf(*picture->mask));
    // A picture in plain pixels is copied, since the caller's is const and may be shared; then the
    // copy's mask is replaced.
    const auto pixels = isFile ? std::make_shared<Picture>(decodePixels(picture->bytes, wanted, stop))
                               : std::make_shared<Picture>(*picture);
    pixels->mask =
        shrinksMask ? std::make_shared<Picture>(shrunkMask(*picture->mask, wantedOfMask, stop)) : picture->mask;
    keep({picture, wanted, wantedOfMask, pixels});
    return pixels;
}

std::shared_ptr<const Picture> PictureCache::find(const std::shared_ptr<const Picture>& source, WantedSize wanted,
                                                  WantedSize wantedOfMask) {
    const std::lock_guard lock(mutex_);
    const auto known = std::ranges::find_if(entries_, [&](const Entry& entry) {
        // lock() gives null once the source is gone, so a new picture at the same address can't
        // match an old entry.
        return entry.wanted == wanted && entry.wantedOfMask == wantedOfMask && entry.source.lock() == source;
    });
    if (known == entries_.end()) return nullptr;
    entries_.splice(entries_.begin(), entries_, known);
    return known->pixels;
}

void PictureCache::keep(Entry newest) {
    const auto bytesOf = [](const Picture& pixels) {
        return pixels.bytes.size() + (pixels.mask ? pixels.mask->bytes.size() : 0);
    };
    // At the front of the list, a result above the capacity would use it up alone, and the removal
    // below would empty the whole list.
    if (bytesOf(*newest.pixels) > capacity) return;
    const std::lock_guard lock(mutex_);
    entries_.push_front(std::move(newest));
    std::size_t bytes = 0, count = 0;
    // Runs from the newest entry to the oldest. Entries of 30, 20, 20 and 5 MiB add up to 30, 50,
    // 70 and 75, so the last two go, though the 5 would still fit. An expired source is tested
    // first, so that its bytes don't count.
    entries_.remove_if([&](const Entry& entry) {
        return entry.source.expired() || (bytes += bytesOf(*entry.pixels)) > capacity || ++count > mostPictures;
    });
}

}  // namespace folioport::graphics
