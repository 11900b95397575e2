/*
 * Holds shared images and notifies the listeners after each change, so that they already find the
 * new contents.
 */
#include "app/mediacontrols/ImageList.h"

namespace folioport::mediacontrols {

ImageList::~ImageList() {
    // The members are destroyed only after this body, so the images still exist while the
    // listeners are told.
    listeners_.notify([](Listener& listener) { listener.imagesDeleted(); });
}

QImage ImageList::GetImage(int index) const {
    return index >= 0 && index < Count() ? images_[static_cast<std::size_t>(index)] : QImage();
}

void ImageList::Add(const QImage& image) {
    images_.push_back(image);
    listeners_.notify([](Listener& listener) { listener.imagesChanged(); });
}

void ImageList::Clear() {
    images_.clear();
    listeners_.notify([](Listener& listener) { listener.imagesChanged(); });
}

}  // namespace folioport::mediacontrols
