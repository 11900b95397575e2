/*
 * Paints the dragged items into a pixmap once, and again when the target's answer changes; moving
 * the window needs no painting. The item view does the drawing, and its opacity is applied to the
 * finished picture.
 */
#include "app/itemview/container/DragWindow.h"

#include <QPainter>
#include <algorithm>

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/UcpItemView.h"

namespace folioport::itemview {

DragWindow::DragWindow(UcpItemView* itemView, QSize size, int itemIndex, const QRect& itemRect)
    : QLabel(nullptr, Qt::ToolTip | Qt::FramelessWindowHint | Qt::BypassWindowManagerHint |
                          Qt::WindowTransparentForInput | Qt::WindowDoesNotAcceptFocus),
      itemView_(itemView),
      itemIndex_(itemIndex),
      itemRect_(itemRect) {
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_ShowWithoutActivating);
    resize(size);
    drawItems();
}

void DragWindow::setAccepted(bool accepted) {
    if (std::exchange(accepted_, accepted) != accepted) drawItems();
}

void DragWindow::drawItems() {
    const UcpContainer* container = itemView_ ? itemView_->Container() : nullptr;
    // Without an item view in a container the last picture stays.
    if (!container) return;
    const qreal ratio = container->devicePixelRatioF();
    // In device pixels, so that it is sharp: 100 by 50 at a ratio of 1.5 makes 150 by 75.
    QPixmap picture((QSizeF(size()) * ratio).toSize());
    picture.setDevicePixelRatio(ratio);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setFont(container->font());
    UcpDrawDescriptor descriptor(painter, rect());
    int alpha = 255;
    descriptor.PushState();
    itemView_->DrawDragInfo(&descriptor, accepted_, alpha, itemRect_, itemIndex_);
    descriptor.PopState();
    // Multiplies the opacity of what is already there: at an alpha of 128 solid pixels become half
    // transparent and clear ones stay clear.
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.fillRect(rect(), QColor(0, 0, 0, std::clamp(alpha, 0, 255)));
    // Painting has to end before the label takes the pixmap.
    painter.end();
    setPixmap(picture);
}

}  // namespace folioport::itemview
