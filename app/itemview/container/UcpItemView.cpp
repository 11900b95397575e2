/*
 * Ties an item view to one container and answers hit and cursor questions through that container's
 * view. The link is made from both sides, and without a container there is no view to ask.
 */
#include "app/itemview/container/UcpItemView.h"

#include "app/itemview/animation/UcpAnimationConnector.h"
#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpView.h"
#include "app/itemview/container/rectangles.h"

namespace folioport::itemview {

UcpItemView::UcpItemView(QObject* parent)
    : UcpViewPart(parent), animationConnector_(std::make_unique<UcpAnimationConnector>()) {}

UcpItemView::~UcpItemView() {
    // The pointer is emptied first, so a call back to unlink finds nothing left to do.
    if (UcpContainer* container = std::exchange(container_, nullptr)) container->SetItemView(nullptr);
}

UcpContainer* UcpItemView::Container() const { return container_; }

void UcpItemView::SetContainer(UcpContainer* container) {
    if (container == container_) return;
    // Cleared before the old container is told, so a nested SetContainer(nullptr) returns at the
    // equality check; setting the new one before telling it ends the recursion likewise.
    if (UcpContainer* old = std::exchange(container_, nullptr)) old->SetItemView(nullptr);
    container_ = container;
    if (container) container->SetItemView(this);
    animationConnector_->AttachToManager(container ? container->AnimationManager() : nullptr);
}

UcpView* UcpItemView::viewOfSubControls() { return container_ ? container_->View() : nullptr; }

bool UcpItemView::ItemHitTest(int x, int y, const QRect& rect, UcpItem*) { return UcpPointInRectStrict(rect, {x, y}); }

Qt::CursorShape UcpItemView::GetCursorAt(int x, int y, bool& handled) {
    handled = false;
    UcpView* view = viewOfSubControls();
    if (!view) return Qt::ArrowCursor;
    // The layouts go first and their answer wins over the item at that point; if neither is hit,
    // handled stays false.
    const Qt::CursorShape cursor = Layouts().GetCursorAt(x, y, handled);
    if (handled) return cursor;
    handled = view->hitItem(x, y);
    return handled ? Cursor() : Qt::ArrowCursor;
}

void UcpItemView::DoHideHint() {
    if (UcpView* view = viewOfSubControls()) view->HideHint();
}

}  // namespace folioport::itemview
