#pragma once

#include <QCache>
#include <QPersistentModelIndex>
#include <QTimer>
#include <functional>
#include <optional>

#include "app/mediacontrols/lists/items/TDynamicListItem.h"
#include "app/mediacontrols/lists/items/TStaticListView.h"

namespace folioport::mediacontrols {

/// A list that plays the animation of the item under the pointer.
class TDynamicListView : public TStaticListView {
public:
    explicit TDynamicListView(QWidget* parent = nullptr);

    // For the items. Pictures that weren't seen for long are forgotten, and rendered again when they are.
    quint64 newPictureId() { return ++lastPictureId_; }
    QImage picture(quint64 id, const std::function<QImage()>& render);
    void forgetPicture(quint64 id) { pictures_.remove(id); }

protected:
    std::shared_ptr<TStaticListItem> CreateListItem() override;
    /// Pictures that couldn't be rendered are tried again.
    void LargeImagesChange() override;
    /// All pictures are rendered anew when they are next seen.
    void invalidateImages();

    bool viewportEvent(QEvent* event) override;
    void changeEvent(QEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void updateGeometries() override;
    void scrollContentsBy(int dx, int dy) override;

private:
    void setPointer(std::optional<QPoint> pointer);
    void followPointer();
    void OnTimer();
    TDynamicListItem* hotItem() { return static_cast<TDynamicListItem*>(GetItem(hot_.row())); }

    static constexpr int mostKilobytes = 64 * 1024;
    QCache<quint64, QImage> pictures_{mostKilobytes};
    quint64 lastPictureId_ = 0;
    QTimer timer_;  // runs while an item is hot
    QPersistentModelIndex hot_;
    std::optional<QPoint> pointer_;  // while it is inside
};

}  // namespace folioport::mediacontrols
