#pragma once

#include <QPointer>
#include <QSize>
#include <memory>

#include "app/itemview/container/UcpItemStateFlags.h"
#include "app/itemview/container/UcpViewPart.h"

namespace folioport::itemview {

class UcpAnimationConnector;
class UcpContainer;
class UcpDragControlObject;
class UcpDrawDescriptor;
class UcpItem;
enum class UcpDragState;

/// Draws single items and handles their input. The container's view decides where items stand.
class UcpItemView : public UcpViewPart {
public:
    explicit UcpItemView(QObject* parent = nullptr);
    ~UcpItemView() override;

    UcpContainer* Container() const;
    virtual void SetContainer(UcpContainer* container);
    /// For animations of a derived class; it has a manager while there is a container.
    UcpAnimationConnector& AnimationConnector() { return *animationConnector_; }

    /// The descriptor's rectangle is the item's. Called for visible items only, inside PushState and PopState.
    virtual void DrawItem(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) = 0;
    /// Whether a point belongs to the item, which stands in `rect`.
    virtual bool ItemHitTest(int x, int y, const QRect& rect, UcpItem* item);
    Qt::CursorShape GetCursorAt(int x, int y, bool& handled) override;

    /// An item was pressed and released.
    virtual void MouseClick(Qt::MouseButton, Qt::KeyboardModifiers, int /*x*/, int /*y*/) {}
    virtual void OnSelectionChanged() {}
    /// Nothing was scrolled or resized for a while; and again something was.
    virtual void OnViewIdle() {}
    virtual void OnViewIdleReset() {}
    virtual void OnStartDrag(UcpDragControlObject*) {}
    virtual void OnEndDrag(UcpContainer* /*target*/, int /*x*/, int /*y*/) {}
    virtual void OnDragDrop(UcpContainer* /*source*/, int /*x*/, int /*y*/) {}
    virtual void OnDragOver(UcpContainer* /*source*/, int /*x*/, int /*y*/, UcpDragState, bool /*accept*/) {}
    virtual void DoHideHint();

    /// The picture that follows the pointer during a drag: its size (none: no picture), and its content. `alpha` is the
    /// opacity of the whole, `itemRect` the place of the item that was taken hold of, `index` its number.
    virtual QSize GetDraggedItemsWindowSize(int /*index*/) { return {0, 0}; }
    virtual void DrawDragInfo(UcpDrawDescriptor*, bool /*accepted*/, int& /*alpha*/, const QRect& /*itemRect*/,
                              int /*index*/) {}

protected:
    UcpView* viewOfSubControls() override;

private:
    QPointer<UcpContainer> container_;
    std::unique_ptr<UcpAnimationConnector> animationConnector_;
};

}  // namespace folioport::itemview
