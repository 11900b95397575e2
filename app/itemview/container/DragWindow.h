#pragma once

#include <QLabel>
#include <QPointer>

namespace folioport::itemview {

class UcpItemView;

/// The picture of the dragged items. It takes no input.
class DragWindow : public QLabel {
public:
    /// `itemRect` is where the item that was taken hold of would stand in the window.
    DragWindow(UcpItemView* itemView, QSize size, int itemIndex, const QRect& itemRect);

    /// Whether the target under the pointer takes the items.
    void setAccepted(bool accepted);

private:
    void drawItems();

    QPointer<UcpItemView> itemView_;
    const int itemIndex_;
    const QRect itemRect_;
    bool accepted_ = true;
};

}  // namespace folioport::itemview
