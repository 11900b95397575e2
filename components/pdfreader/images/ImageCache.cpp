/*
 * Keeps pictures in a list ordered by use, with a map from image and use to the place in it, while
 * a counter shared among caches adds up their cost. Whatever is added to that counter for an entry
 * must be taken off again with it, so entries leave through dropOldest(), even in the destructor.
 */
#include "components/pdfreader/images/ImageCache.h"

namespace folioport::pdfreader {
namespace {

std::size_t costOfPicture(const std::shared_ptr<const Picture>& picture) {
    constexpr std::size_t bookkeeping = 256;
    // The chain of masks ends in a null, so an entry costs 256 bytes once beside its buffers, and
    // an unusable image isn't free.
    return picture ? picture->bytes.capacity() + costOfPicture(picture->mask) : bookkeeping;
}

}  // namespace

ImageCache::~ImageCache() {
    while (!entries_.empty()) dropOldest();
}

const std::shared_ptr<const Picture>* ImageCache::find(const PdfObject& image, Use use) {
    const auto found = places_.find({image.identity(), use});
    if (found == places_.end()) return nullptr;
    // Splicing moves the entry without invalidating the iterators in places_.
    entries_.splice(entries_.begin(), entries_, found->second);
    return &found->second->picture;
}

void ImageCache::keep(const PdfObject& image, std::shared_ptr<const Picture> picture, Use use) {
    while (*usage_ > capacity && !entries_.empty()) dropOldest();
    *usage_ += costOfPicture(picture);
    entries_.push_front({image, use, std::move(picture)});
    places_[{image.identity(), use}] = entries_.begin();
}

void ImageCache::dropOldest() {
    *usage_ -= costOfPicture(entries_.back().picture);
    // The key comes from the entry, so this must precede pop_back().
    places_.erase({entries_.back().image.identity(), entries_.back().use});
    entries_.pop_back();
}

}  // namespace folioport::pdfreader
