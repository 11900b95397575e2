/*
 * A memory-bounded cache of drawn pages, keyed by document, page and kind, so a new size replaces
 * the old picture.
 */
#include "app/frames/preview/PagePictures.h"

namespace folioport::window {

std::size_t qHash(const PageKey& key, std::size_t seed) {
    return qHashMulti(seed, key.document, key.page, key.isThumbnail);
}

QImage PagePictures::find(const PageKey& key) const {
    const QImage* picture = pictures_.object(key);
    return picture ? *picture : QImage();
}

void PagePictures::insert(const PageKey& key, const QImage& picture) {
    // The added 1 gives even the smallest picture a cost: 4'000'000 bytes count as 3907.
    pictures_.insert(key, new QImage(picture), 1 + picture.sizeInBytes() / 1024);
}

void PagePictures::forget(int document) {
    for (const PageKey& key : pictures_.keys()) {
        if (key.document == document) pictures_.remove(key);
    }
}

}  // namespace folioport::window
