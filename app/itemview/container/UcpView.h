#pragma once

#include <QPointer>
#include <QRect>
#include <QString>
#include <functional>
#include <memory>
#include <vector>

#include "app/itemview/animation/UcpAnimation.h"
#include "app/itemview/animation/UcpAnimationConnector.h"
#include "app/itemview/container/UcpItemStateFlags.h"
#include "app/itemview/container/UcpItemsOffsets.h"
#include "app/itemview/model/UcpCollectionEvents.h"
#include "app/itemview/painting/UcpSkinPainter.h"
#include "app/itemview/subcontrols/UcpSubControlsOwner.h"

namespace folioport::controls {
class SkinScrollBar;
}

namespace folioport::itemview {

class DragWindow;
class UcpCollection;
class UcpContainer;
class UcpDragControlObject;
class UcpDrawDescriptor;
class UcpInvalidateInfo;
class UcpItem;
class UcpItemView;
class UcpSelectedItems;
enum class UcpDragState;

/// What a new layout does to the scroll bars.
enum class UcpUpdateScrollMode {
    usmNone,     ///< leaves them as they are
    usmEnable,   ///< enables a bar while its content is larger than its page
    usmShowHide  ///< also shows it only then
};

/// Where the picture of the dragged items stands: its centre, or the point of DragWindowOffsetX and Y, is at the
/// pointer.
enum class UcpDragWindowPositionKind { dwpkCenter, dwpkCustom };

/// The layout of a container: decides where items stand, scrolls, and turns mouse and keys into selection.
///
/// A change of the layout calls InvalidateViewportParams, a change of looks Invalidate; both only take notes. Every
/// public question about geometry calls ensureLayout first, also in derived classes; inside the Compute… methods that
/// does nothing. Scroll offsets are what is drawn; the bars' positions are where soft scrolling is going.
class UcpView : public UcpSubControlsOwner, public UcpCollectionEvents {
public:
    explicit UcpView(QObject* parent = nullptr);
    ~UcpView() override;

    UcpContainer* Container() const;
    virtual void SetContainer(UcpContainer* container);
    /// Of the container; none without one.
    UcpCollection* collection() const;
    UcpItemView* itemView() const;

    // Options.

    /// Whether a rubber band may select items.
    bool AllowAreaSelection() const { return allowAreaSelection_; }
    void SetAllowAreaSelection(bool allow) { allowAreaSelection_ = allow; }
    /// Whether a selected item can be dragged.
    bool AllowDragDrop() const { return allowDragDrop_; }
    void SetAllowDragDrop(bool allow) { allowDragDrop_ = allow; }
    bool AllowSoftScroll() const { return allowSoftScroll_; }
    void SetAllowSoftScroll(bool allow) { allowSoftScroll_ = allow; }
    /// Whether a click beside the items clears a single selection, and Ctrl and a click deselects.
    bool AllowSelectionClear() const { return allowSelectionClear_; }
    void SetAllowSelectionClear(bool allow) { allowSelectionClear_ = allow; }
    /// Whether a line always begins at the top.
    bool AllowScrollAlignment() const { return allowScrollAlignment_; }
    void SetAllowScrollAlignment(bool allow) { allowScrollAlignment_ = allow; }
    /// Whether a drag shows a picture of what is dragged.
    bool AllowShowDragInfo() const { return allowShowDragInfo_; }
    void SetAllowShowDragInfo(bool allow) { allowShowDragInfo_ = allow; }
    bool AllowMakeFocusedVisible() const { return allowMakeFocusedVisible_; }
    void SetAllowMakeFocusedVisible(bool allow) { allowMakeFocusedVisible_ = allow; }
    /// Whether the item under the mouse looks different.
    bool AllowActivatedItemState() const { return allowActivatedItemState_; }
    void SetAllowActivatedItemState(bool allow) { allowActivatedItemState_ = allow; }

    /// Soft scrolling covers one part in so many of the way at each tick of 40 ms; 1 scrolls at once.
    int SoftScrollInertia() const { return softScrollInertia_; }
    void SetSoftScrollInertia(int inertia);
    /// Pixels for a notch of the wheel, or less than 0: so many scroll steps; 0: as many as the desktop says.
    int WheelStepSize() const { return wheelStepSize_; }
    void SetWheelStepSize(int size) { wheelStepSize_ = size; }
    /// Milliseconds without scrolling until OnIdle.
    int IdleInterval() const { return idleInterval_; }
    void SetIdleInterval(int milliseconds);
    /// Whether that time is over.
    bool Idle() const { return idle_; }
    UcpUpdateScrollMode UpdateScrollMode() const { return updateScrollMode_; }
    void SetUpdateScrollMode(UcpUpdateScrollMode mode);
    UcpItemsOffsets& ItemsOffsets() { return itemsOffsets_; }
    /// Shown over the background.
    Qt::CursorShape Cursor() const { return cursor_; }
    virtual void SetCursor(Qt::CursorShape cursor);

    UcpDragWindowPositionKind DragWindowPosition() const { return dragWindowPosition_; }
    void SetDragWindowPosition(UcpDragWindowPositionKind position) { dragWindowPosition_ = position; }
    int DragWindowOffsetX() const { return dragWindowOffset_.x(); }
    void SetDragWindowOffsetX(int offset) { dragWindowOffset_.setX(offset); }
    int DragWindowOffsetY() const { return dragWindowOffset_.y(); }
    void SetDragWindowOffsetY(int offset) { dragWindowOffset_.setY(offset); }

    controls::Skin* SkinData() const { return skinData_; }
    virtual void SetSkinData(controls::Skin* skin);
    const QString& SkinDataName() const { return skinDataName_; }
    virtual void SetSkinDataName(const QString& name);
    virtual void ChangeSkinData();
    /// The family of skin rectangles to draw with. A blank one is ignored.
    const QString& SkinPrefix() const { return skinPrefix_; }
    virtual void SetSkinPrefix(const QString& prefix);

    std::function<void(UcpView*, const UcpEventDescription*)> OnSelectionChange;
    std::function<void(UcpView*, Qt::MouseButton, Qt::KeyboardModifiers, int x, int y)> OnClick, OnDblClick;
    std::function<void(UcpView*)> OnIdle;
    std::function<void(UcpContainer*, int x, int y)> OnScrollOffsetsChanged;

    // Selection.

    /// Made by CreateSelectedItems when it is first asked for.
    UcpSelectedItems* GetSelectedItems();
    virtual std::unique_ptr<UcpSelectedItems> CreateSelectedItems();
    virtual UcpItemStateFlags GetItemState(int index, const QRect& rect);

    // Geometry.

    /// The item under a point, or none; `rect` gets its place.
    virtual UcpItem* GetItemAt(int x, int y, QRect* rect = nullptr) = 0;
    virtual QRect GetItemRect(int index) = 0;
    /// Scrolls as if the user had moved the bar, or at once.
    virtual void MakeVisible(int index, bool throughScrollBar) = 0;
    /// The item under the mouse, −1 without one.
    int GetActiveItemIndex(QRect* rect = nullptr);
    /// The item under a point, if its item view says that it is hit.
    UcpItem* hitItem(int x, int y, QRect* rect = nullptr);
    bool IsItemActive(int index, const QRect& rect);
    /// What there is to repaint of an item; nothing while it is out of sight.
    virtual std::vector<std::unique_ptr<UcpInvalidateInfo>> visibleParts(UcpItem* item);

    /// The client area without the scroll bars; the part of it that shows items; that without ItemsOffsets.
    QRect BackgroundRect() { return ensureLayout(), backgroundRect_; }
    QRect VisibleArea() { return ensureLayout(), visibleArea_; }
    QRect VisibleItemsRect() { return ensureLayout(), visibleItemsRect_; }
    /// The size of all items together.
    QSize ItemsBound() { return ensureLayout(), itemsBound_; }
    int ScrollOffsetX() { return ensureLayout(), scrollOffsetX_; }
    int ScrollOffsetY() { return ensureLayout(), scrollOffsetY_; }
    QPoint ScrollToGlobal(const QPoint& point);
    QPoint GlobalToScroll(const QPoint& point);

    /// Scrolls at once; a negative position leaves its bar alone.
    void SetScrollsPosHard(int vertical, int horizontal);
    /// The way from a position to the next step, or, negative, to the one before.
    virtual int GetScrollIncrementSizeX(bool forward, int position);
    virtual int GetScrollIncrementSizeY(bool forward, int position);

    // Changes.

    /// Between the two nothing is painted.
    void BeginUpdate() { ++updateCount_; }
    void EndUpdate();
    bool IsUpdatingLocked() const { return updateCount_ > 0; }
    /// The layout is stale, and with it the picture.
    void InvalidateViewportParams();
    /// The picture is stale.
    void Invalidate();
    /// False when all is repainted.
    bool PartialInvalidate(const UcpInvalidateInfo* info);
    /// Lays out if anything has changed since.
    void ensureLayout();

    void Draw(UcpDrawDescriptor* descriptor);

    // Mouse and focus are shared with the parts of this view (UcpViewPart), and with nobody else.

    /// False when another has the mouse.
    bool SetCapture(UcpSubControlsOwner* owner);
    void ReleaseCapture();
    UcpSubControlsOwner* CaptureOwner() const { return captureOwner_; }
    void SetFocused(UcpSubControlsOwner* part);
    UcpSubControlsOwner* FocusedPart() const { return focusedPart_; }
    void CancelPress() override;

    virtual Qt::CursorShape GetCursorAt(int x, int y, bool& handled);
    void CheckCursorPointer(int x, int y);
    /// Plain text.
    void ShowHint(int x, int y, const QString& text);
    void HideHint();
    void ResetIdle();
    /// The picture of what is dragged, which follows the pointer.
    void ShowDragInfo();
    void HideDragInfo();
    void moveDragWindow(const QPoint& globalPoint);

    // What the container tells its view.

    virtual void DispatchMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y);
    virtual void DispatchMouseMove(Qt::KeyboardModifiers shift, int x, int y);
    virtual void DispatchMouseUp(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y);
    virtual void DispatchMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y);
    virtual void DispatchMouseEnter(int x, int y);
    virtual void DispatchMouseLeave();
    virtual void DispatchShowHint(int x, int y);
    virtual void DispatchKeyDown(Qt::Key key, bool& handled);
    virtual void DispatchKeyUp(Qt::Key key, bool& handled);
    virtual void DispatchKeyPress(Qt::Key key, bool& handled);
    virtual void DispatchKillFocus();

    void OnCollectionBeginUpdate() override;
    void OnCollectionEndUpdate() override;
    void OnCollectionChange(const UcpEventDescription* description) override;
    virtual void OnCollectionConnected();
    virtual void OnItemViewConnected();
    virtual void OnContainerConnected();
    virtual void OnScrollChange(controls::SkinScrollBar* sender);
    virtual void OnResize();
    virtual void OnStartDrag(UcpDragControlObject* dragObject);
    virtual void OnEndDrag(UcpContainer* /*target*/, int /*x*/, int /*y*/) { HideDragInfo(); }
    virtual void OnDragDrop(UcpContainer* /*source*/, int /*x*/, int /*y*/) {}
    virtual void OnDragOver(UcpContainer* /*source*/, int /*x*/, int /*y*/, UcpDragState, bool /*accept*/) {}

    /// What the selection tells its view.
    virtual void OnSelectionChanged(const UcpEventDescription* description);

    void SubControlsInvalidate() override { Invalidate(); }

protected:
    static constexpr QPoint nowhere{-1, -1};

    UcpView* viewOfSubControls() override { return this; }

    // Layout: each pass calls the four in this order. The bars take room from the client area when they are visible.
    virtual QRect ComputeBackgroundRect() = 0;
    virtual QRect ComputeVisibleArea() = 0;
    virtual QRect ComputeVisibleItemsRect() = 0;
    virtual QSize ComputeItemsBound() = 0;
    virtual void UpdateBackgroundRect() { backgroundRect_ = ComputeBackgroundRect(); }
    virtual void UpdateVisibleArea() { visibleArea_ = ComputeVisibleArea(); }
    virtual void UpdateVisibleItemsRect() { visibleItemsRect_ = ComputeVisibleItemsRect(); }
    virtual void UpdateItemsBound() { itemsBound_ = ComputeItemsBound(); }
    virtual void ComputeScrollRangesX(int& range, int& page);
    virtual void ComputeScrollRangesY(int& range, int& page);
    /// With AllowScrollAlignment the start of the step in which a position lies.
    int ComputeAlignedScrollOffsetX(int target);
    int ComputeAlignedScrollOffsetY(int target);
    virtual void OnScrollOffsetChange();

    // Drawing, in this order; each with the whole client area as its rectangle.
    virtual void DrawBackground(UcpDrawDescriptor* descriptor);
    virtual void DrawBeforeItems(UcpDrawDescriptor*) {}
    virtual void DrawItems(UcpDrawDescriptor* descriptor) = 0;
    virtual void DrawAfterItems(UcpDrawDescriptor* descriptor);
    virtual void DrawBorders(UcpDrawDescriptor* descriptor);
    virtual void DrawAreaSelection(UcpDrawDescriptor* descriptor);

    // Gestures. Modifiers are those of the event.
    void MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void MouseMove(Qt::KeyboardModifiers shift, int x, int y) override;
    void MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void MouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void MouseLeave() override;
    virtual void MouseEnter(int /*x*/, int /*y*/) {}
    virtual void AfterMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y);
    virtual void MouseDrag(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y);
    virtual void MouseClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y);
    void DoItemMouseClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y);
    void DoItemMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y);
    virtual void KeyDown(Qt::Key, bool& /*handled*/) {}
    virtual void KeyUp(Qt::Key, bool& /*handled*/) {}
    virtual void KeyPress(Qt::Key, bool& /*handled*/) {}
    /// Whether a move of the mouse to a point changes which item is under it.
    virtual bool IsActiveItemChanged(int x, int y);
    virtual void MakeFocusedVisible(const UcpEventDescription* description);

    // Rubber band. Its corners are client coordinates; scrolling moves the start with the items, so the band can be far
    // larger than the view.
    void StartAreaSelection(int x, int y);
    void UpdateAreaSelection(int x, int y);
    void EndAreaSelection();
    /// Selects what the band touches; called once, at its end.
    virtual void AreaSelectionSelectItems() {}
    QRect ComputeAreaSelectionBound() const;
    bool AreaSelecting() const { return areaSelecting_; }
    const QPoint& AreaSelectionStart() const { return areaSelectionStart_; }
    const QPoint& AreaSelectionEnd() const { return areaSelectionEnd_; }
    /// How an item looks as far as selection goes: while a band is dragged, as it would be at its end.
    bool looksSelected(bool selected, const QRect& rect) const;

    /// Where a button went down, and where the mouse is; `nowhere` otherwise.
    const QPoint& LeftPressPoint() const { return leftPressPoint_; }
    const QPoint& RightPressPoint() const { return rightPressPoint_; }
    const QPoint& HoverPoint() const { return hoverPoint_; }
    /// Where to look for what a release at a point clicks: what was pressed there may have been scrolled into view
    /// since.
    QPoint clickPoint(Qt::MouseButton button, const QPoint& point);
    /// The modifiers of the last press.
    Qt::KeyboardModifiers PressShift() const { return pressShift_; }
    /// The press has changed the selection, so the click leaves it alone.
    bool PressHandled() const { return pressHandled_; }
    void SetPressHandled(bool handled) { pressHandled_ = handled; }
    /// The item from which a Shift range starts; −1 without one. It follows its item.
    int SelectionAnchor();
    void SetSelectionAnchor(int index);

private:
    bool hasItems() const;
    void releaseCollectionLock();
    void UpdateViewportParams();
    bool UpdateScrolls();
    bool updateScroll(controls::SkinScrollBar* bar, int range, int page);
    int smallStep(const controls::SkinScrollBar* bar, bool forward, int position) const;
    void setScrollOffsets(int x, int y);
    void tellScrolled();
    void OnSoftScroll();
    void OnAutoScroll();
    void UpdateAutoScrollState(int x, int y);
    void StopAutoScroll();
    void OnIdleTick();
    void OnStartHintTimerTick();
    void hideItemHint();
    QPoint* pressPoint(Qt::MouseButton button);
    QPoint insideVisibleArea(int x, int y);

    QPointer<UcpContainer> container_;
    bool allowAreaSelection_ = true;
    bool allowDragDrop_ = true;
    bool allowSoftScroll_ = true;
    bool allowSelectionClear_ = true;
    bool allowScrollAlignment_ = false;
    bool allowShowDragInfo_ = false;
    bool allowMakeFocusedVisible_ = true;
    bool allowActivatedItemState_ = false;
    int softScrollInertia_ = 5;
    int wheelStepSize_ = 0;
    int idleInterval_ = 500;
    bool idle_ = true;
    UcpUpdateScrollMode updateScrollMode_ = UcpUpdateScrollMode::usmShowHide;
    UcpItemsOffsets itemsOffsets_;
    Qt::CursorShape cursor_ = Qt::ArrowCursor;

    controls::Skin* skinData_ = nullptr;
    QString skinDataName_, skinPrefix_;
    UcpSkinPainter backgroundPainter_, bordersPainter_;

    QRect backgroundRect_, visibleArea_, visibleItemsRect_;
    QSize itemsBound_{0, 0};
    bool isLayoutStale_ = true;
    bool isLayingOut_ = false;
    int updateCount_ = 0;
    bool collectionLockHeld_ = false;

    // What is drawn; the bars may be ahead.
    int scrollOffsetX_ = 0, scrollOffsetY_ = 0;
    bool isSettingBars_ = false;
    int autoScrollSpeedX_ = 0, autoScrollSpeedY_ = 0;

    std::unique_ptr<UcpSelectedItems> selectedItems_;
    QPointer<UcpSubControlsOwner> captureOwner_, focusedPart_;
    int captureCount_ = 0;
    QPoint leftPressPoint_ = nowhere, rightPressPoint_ = nowhere, hoverPoint_ = nowhere;
    QPoint scrollAtPress_;
    Qt::KeyboardModifiers pressShift_;
    Qt::MouseButton dragButton_ = Qt::NoButton;
    bool pressHandled_ = false;
    bool areaSelecting_ = false;
    QPoint areaSelectionStart_ = nowhere, areaSelectionEnd_ = nowhere;

    UcpDragWindowPositionKind dragWindowPosition_ = UcpDragWindowPositionKind::dwpkCenter;
    QPoint dragWindowOffset_;
    QPoint dragPoint_ = nowhere;  // where the dragged item was taken hold of
    std::unique_ptr<DragWindow> dragWindow_;

    UcpAnimation autoScrollAnimation_, softScrollAnimation_, idleAnimation_, hintStartAnimation_;
    UcpAnimationConnector animationConnector_;
};

}  // namespace folioport::itemview
