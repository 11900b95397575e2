/*
 * Keeps a picture's thumbnail state in step with its file, and passes requests for a thumbnail on
 * to the collection.
 */
#include "app/itemview/folders/UcpImageFileItem.h"

#include "app/itemview/folders/UcpFileCollection.h"

namespace folioport::itemview {

void UcpImageFileItem::SetPidl(const std::filesystem::directory_entry& file) {
    if (auto* files = fileCollection()) files->dropRequests(*this);
    imageSize_ = {0, 0};
    skipsThumbnail_ = false;
    // The item may be gone once SetGraphicContainer returns, so the base class gets the new file
    // only while the guard lives.
    const auto guard = this->guard();
    SetGraphicContainer(nullptr);
    if (!guard.expired()) UcpFileItem::SetPidl(file);
}

void UcpImageFileItem::SetCollection(UcpCollection* collection) {
    leave();
    UcpFileItem::SetCollection(collection);
}

void UcpImageFileItem::SetSkipLoadingThumbnail(bool skip) {
    if (std::exchange(skipsThumbnail_, skip) != skip) ItemChange();
}

void UcpImageFileItem::LoadThumbnail(const QSize& size, UcpContainer* container) {
    if (auto* files = fileCollection()) files->LoadThumbnail(size, this, container);
}

}  // namespace folioport::itemview
