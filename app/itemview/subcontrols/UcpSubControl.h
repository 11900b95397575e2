#pragma once

#include <QRect>
#include <QString>
#include <Qt>

namespace folioport::itemview {

class UcpDrawDescriptor;
class UcpScEventDescription;
class UcpScLayout;
class UcpScLayouts;

/// A small control that is painted into an area of its owner, without a window. Its layout may hold it for many areas
/// at once, as for the headers of all groups; then its rectangle follows from the area at hand.
class UcpSubControl {
public:
    UcpSubControl() = default;
    virtual ~UcpSubControl() = default;
    UcpSubControl(const UcpSubControl&) = delete;
    UcpSubControl& operator=(const UcpSubControl&) = delete;

    /// Whether a press of this button takes the mouse until the release.
    bool CaptureLeftButton = false;
    bool CaptureRightButton = false;
    /// When off, a double click arrives as another press.
    bool HandleDblClick = true;
    /// The edges that the control keeps its offset to; it is centred between two others.
    Qt::Edges Anchors;

    // Offsets and sizes are pixels or, when negative, a percentage of the area's width or height.
    int LeftOffset() const { return leftOffset_; }
    virtual void SetLeftOffset(int offset) { leftOffset_ = offset; }
    int TopOffset() const { return topOffset_; }
    virtual void SetTopOffset(int offset) { topOffset_ = offset; }
    int RightOffset() const { return rightOffset_; }
    virtual void SetRightOffset(int offset) { rightOffset_ = offset; }
    int BottomOffset() const { return bottomOffset_; }
    virtual void SetBottomOffset(int offset) { bottomOffset_ = offset; }
    int Width() const { return width_; }
    virtual void SetWidth(int width) { width_ = width; }
    int Height() const { return height_; }
    virtual void SetHeight(int height) { height_ = height; }

    const QString& SkinPrefix() const { return skinPrefix_; }
    virtual void SetSkinPrefix(const QString& prefix) { skinPrefix_ = prefix; }
    Qt::CursorShape Cursor() const { return cursor_; }
    virtual void SetCursor(Qt::CursorShape cursor);
    UcpScLayout* Owner() const { return owner_; }
    virtual void SetOwner(UcpScLayout* owner) { owner_ = owner; }

    virtual QRect GetControlRect(const QRect& area) const;
    virtual void Draw(UcpDrawDescriptor* descriptor);
    /// Asks the owner to repaint.
    virtual void Invalidate();
    /// Whether the mouse is over the control, and no other has captured it.
    virtual bool IsActive(const QRect& rect) const;
    /// Whether the button went down on the control and is still held.
    virtual bool IsLeftDown(const QRect& rect) const;
    virtual bool IsRightDown(const QRect& rect) const;

    virtual void MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    virtual void MouseMove(Qt::KeyboardModifiers modifiers, int x, int y);
    virtual void MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    /// Follows MouseUp when press and release were on the control.
    virtual void MouseClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    virtual void MouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    virtual void MouseEnter(int x, int y);
    virtual void MouseLeave();

    /// Tells the owner.
    virtual void HandleEvent(const UcpScEventDescription* event);
    /// The skin of the layouts has changed, or the layouts.
    virtual void UpdateSkinData() {}

protected:
    UcpScLayouts* layouts() const;

private:
    int leftOffset_ = 0, topOffset_ = 0, rightOffset_ = 0, bottomOffset_ = 0;
    int width_ = 20, height_ = 20;
    UcpScLayout* owner_ = nullptr;
    QString skinPrefix_;
    Qt::CursorShape cursor_ = Qt::ArrowCursor;
};

}  // namespace folioport::itemview
