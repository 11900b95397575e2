#pragma once

#include <QSize>

#include "app/itemview/folders/UcpFileItem.h"

namespace folioport::itemview {

class UcpContainer;

/// A picture file, whose thumbnail is loaded when a renderer asks for it. While the collection may forget that again,
/// the item stands in its ring of thumbnails.
class UcpImageFileItem : public UcpFileItem, public RingLink {
public:
    using UcpFileItem::UcpFileItem;

    /// The thumbnail goes, and may be asked for anew.
    void SetPidl(const std::filesystem::directory_entry& file) override;
    void SetCollection(UcpCollection* collection) override;
    int ImageIndex() const override { return UcpFileItem::ImageIndex() < 0 ? -1 : 2; }

    /// Of the picture in pixels; 0 until a thumbnail is there.
    int ImageWidth() const { return imageSize_.width(); }
    int ImageHeight() const { return imageSize_.height(); }
    void setImageSize(const QSize& size) { imageSize_ = size; }

    /// Set when the picture can't be loaded, so that it isn't tried again.
    bool SkipLoadingThumbnail() const { return skipsThumbnail_; }
    virtual void SetSkipLoadingThumbnail(bool skip);

    /// Asks the collection for a thumbnail of about this size; `DrawItem` of a renderer is the place to call it.
    void LoadThumbnail(const QSize& size, UcpContainer* container);

private:
    QSize imageSize_{0, 0};
    bool skipsThumbnail_ = false;
};

}  // namespace folioport::itemview
