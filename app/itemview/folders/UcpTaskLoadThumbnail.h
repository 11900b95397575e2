#pragma once

#include <QPointer>
#include <QSize>

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/folders/ThumbnailLoading.h"
#include "app/itemview/tasks/UcpTask.h"

namespace folioport::itemview {

class UcpImageFileItem;

/// Loads the thumbnail of one item, from copies of all that it needs.
class UcpTaskLoadThumbnail : public UcpTask {
public:
    /// The size is in pixels of the screen.
    UcpTaskLoadThumbnail(const ThumbnailLoading& loading, const QSize& size, UcpImageFileItem& item,
                         UcpContainer* container);

    /// For the GUI thread; null when they are gone.
    UcpImageFileItem* item() const { return itemGuard_.expired() ? nullptr : item_; }
    UcpContainer* container() const { return container_; }

    /// What a task that is done has found. The thumbnail covers the size asked for, unless the picture is smaller.
    const QImage& thumbnail() const { return thumbnail_; }
    const QSize& imageSize() const { return imageSize_; }

    bool isQueued = false;  // for the collection

protected:
    bool Process(const std::stop_token& stop) override;

private:
    bool LoadImage(QImage& image, const std::stop_token& stop);
    bool LoadImageFromFile(QImage& image, const std::stop_token& stop);
    bool LoadAsync(QImage& image);
    QImage GetThumbnailImage(const QImage& image) const;
    QSize thumbnailSize(const QSize& image) const;

    const ThumbnailLoading loading_;
    const QSize size_;
    const std::filesystem::path fileName_;
    UcpImageFileItem* const item_;
    const std::weak_ptr<void> itemGuard_;
    const QPointer<UcpContainer> container_;
    QSize imageSize_{0, 0};
    QImage thumbnail_;
};

}  // namespace folioport::itemview
