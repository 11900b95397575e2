/*
 * Links a header view to its grouped view and answers hit tests and cursor questions with the
 * view's help. Either side may make or cut the link, and each then calls the other.
 */
#include "app/itemview/groups/UcpGroupHeaderView.h"

#include "app/itemview/groups/UcpGroupedView.h"

namespace folioport::itemview {

UcpGroupHeaderView::UcpGroupHeaderView(QObject* parent) : UcpViewPart(parent) {}

UcpGroupHeaderView::~UcpGroupHeaderView() {
    // view_ is emptied first, so that the view's call back to SetView(nullptr) returns at once.
    if (UcpGroupedView* view = std::exchange(view_, nullptr)) view->SetGroupHeaderView(nullptr);
}

UcpGroupedView* UcpGroupHeaderView::View() const { return view_; }

void UcpGroupHeaderView::SetView(UcpGroupedView* view) {
    if (view == view_) return;
    if (UcpGroupedView* old = std::exchange(view_, nullptr)) old->SetGroupHeaderView(nullptr);
    view_ = view;
    if (view) view->SetGroupHeaderView(this);
}

UcpView* UcpGroupHeaderView::viewOfSubControls() { return view_; }

bool UcpGroupHeaderView::GroupHitTest(int x, int y, UcpGroup* group, const QRect& rect) {
    return view_ && view_->GroupHitTest(x, y, group, rect);
}

Qt::CursorShape UcpGroupHeaderView::GetCursorAt(int x, int y, bool& handled) {
    handled = false;
    if (!view_) return Qt::ArrowCursor;
    // Controls inside the header come first; its own cursor applies only over a header.
    const Qt::CursorShape cursor = Layouts().GetCursorAt(x, y, handled);
    if (handled) return cursor;
    QRect rect;
    handled = view_->GetGroupAt(x, y, true, rect);
    return handled ? Cursor() : Qt::ArrowCursor;
}

}  // namespace folioport::itemview
