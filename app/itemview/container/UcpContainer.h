#pragma once

#include <QImage>
#include <QPointer>
#include <QWidget>
#include <functional>
#include <memory>

#include "app/controls/SkinControl.h"
#include "app/itemview/model/UcpCollectionEvents.h"
#include "platform/object/Listeners.h"

class QMenu;

namespace folioport::controls {
class SkinScrollBar;
}

namespace folioport::itemview {

class UcpAnimationManager;
class UcpCollection;
class UcpDragControlObject;
class UcpInvalidateInfo;
class UcpItemView;
class UcpView;

enum class UcpDragState { dsDragEnter, dsDragLeave, dsDragMove };

/// The window of the item views. It shows the items of one collection as one view lays them out and one item view draws
/// them; it owns none of the three. A link can be made from either side.
///
/// How the library works together:
/// - Coordinates are logical pixels of the container's client area.
/// - A change only marks the layout or the picture as stale. The layout runs before the next paint or input, or when
///   somebody asks for a place (UcpView::ensureLayout); the picture is painted into a cache and kept.
/// - A handler or a virtual hook may destroy anything. Whoever calls one sets its state before, and goes on after it
///   only through a QPointer (views, containers, collections) or UcpItem::guard (items).
/// - Modifiers and the pointer's place come from the last event, not from the system.
class UcpContainer : public QWidget, public controls::SkinControl, public UcpCollectionEvents {
public:
    explicit UcpContainer(QWidget* parent = nullptr);
    ~UcpContainer() override;

    UcpView* View() const;
    void SetView(UcpView* view);
    UcpItemView* ItemView() const;
    void SetItemView(UcpItemView* itemView);
    UcpCollection* Collection() const;
    void SetCollection(UcpCollection* collection);

    /// Their ranges and visibility are up to date.
    controls::SkinScrollBar* VerticalScrollBar();
    controls::SkinScrollBar* HorizontalScrollBar();
    /// Shared by all containers.
    UcpAnimationManager* AnimationManager() const { return animationManager_.get(); }

    controls::Skin* SkinData() const { return skinData_; }
    void SetSkinData(controls::Skin* skin) override;
    void ChangeSkinData() override;

    /// Opens at the release of the right button, and by the menu key.
    QMenu* PopupMenu() const;
    void SetPopupMenu(QMenu* menu);
    void ShowContextMenu(const QPoint& point);
    /// Shown while a target takes the drag.
    Qt::CursorShape DragCursor() const { return dragCursor_; }
    void SetDragCursor(Qt::CursorShape cursor) { dragCursor_ = cursor; }

    /// Paints all anew.
    void Invalidate();
    void InvalidateCache();
    /// Paints anew what `info` names. Only one such request fits before a paint: a second, or one without a picture to
    /// mend, answers false and paints all.
    bool PartialInvalidate(const UcpInvalidateInfo* info);

    /// Of the last event.
    Qt::KeyboardModifiers modifiers() const { return modifiers_; }
    QPoint pointer() const { return pointer_; }

    /// Begins a drag with the button that is down. Only containers of this program can be its target; Escape ends it.
    void BeginDrag();
    /// None while no drag from here is under way.
    UcpDragControlObject* DragObject() const { return dragObject_.get(); }

    // What the view tells its container.
    virtual void OnViewIdle();
    virtual void OnViewIdleReset();
    virtual void OnSelectionChanged() {}

    // What the collection tells its containers.
    void OnCollectionBeginUpdate() override;
    void OnCollectionEndUpdate() override;
    void OnCollectionChange(const UcpEventDescription* description) override;

    /// The keyboard focus has come or gone.
    std::function<void(UcpContainer*)> OnEnter, OnExit;
    std::function<void(UcpContainer*)> OnResize;
    /// For keys that the view has no use for.
    std::function<void(UcpContainer*, Qt::Key key, bool&handled)> OnKeyDown, OnKeyPress, OnKeyUp;
    std::function<void(UcpContainer*, const QPoint& point, bool& handled)> OnContextPopup;
    std::function<void(UcpContainer*, UcpDragControlObject*)> OnStartDrag;
    /// `target`, in whose coordinates the point is, is none when nobody took the drag.
    std::function<void(UcpContainer*, UcpContainer* target, int x, int y)> OnEndDrag;
    std::function<void(UcpContainer*, UcpContainer* source, int x, int y)> OnDragDrop;
    std::function<void(UcpContainer*, UcpContainer* source, int x, int y, UcpDragState, bool& accept)> OnDragOver;

protected:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void changeEvent(QEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;

private:
    void addScrollBar(controls::SkinScrollBar* bar);
    void placeScrollBars();
    int scrollIncrement(const controls::SkinScrollBar* bar, bool forward, int position) const;
    int lineSize(const controls::SkinScrollBar* bar) const;
    void scrollStep(controls::SkinScrollBar* bar, bool forward);
    void refreshPicture(QSize pixels, qreal ratio, QPointF start);
    /// False when a handler has destroyed the container.
    bool noteMouse(const QMouseEvent* event);
    void cancelPress();
    void dragTo(const QPoint& globalPoint);
    void endDrag(bool drop);
    bool dragOver(UcpContainer* source, const QPoint& globalPoint, UcpDragState state);

    QPointer<UcpView> view_;
    QPointer<UcpItemView> itemView_;
    QPointer<UcpCollection> collection_;
    controls::SkinScrollBar* verticalScrollBar_;
    controls::SkinScrollBar* horizontalScrollBar_;
    std::shared_ptr<UcpAnimationManager> animationManager_;
    controls::Skin* skinData_ = nullptr;
    Subscription skinSubscription_;
    QPointer<QMenu> popupMenu_;
    Qt::CursorShape dragCursor_ = Qt::DragMoveCursor;

    QImage picture_;
    QPointF pictureStart_;
    bool isPictureFresh_ = false;
    bool isPaintAwaited_ = false;
    std::unique_ptr<UcpInvalidateInfo> pendingInvalidateInfo_;

    Qt::KeyboardModifiers modifiers_, pressModifiers_;
    QPoint pointer_{-1, -1};
    Qt::MouseButton pressedButton_ = Qt::NoButton;
    bool isMouseInside_ = false;
    QPoint wheelRest_;  // not yet a whole pixel, in 120ths
    std::unique_ptr<UcpDragControlObject> dragObject_;
    QPointer<UcpContainer> dragTarget_;
};

}  // namespace folioport::itemview
