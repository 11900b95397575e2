#pragma once

#include <QRect>
#include <QString>
#include <Qt>

namespace folioport::itemview {

class UcpDrawDescriptor;
class UcpScEventDescription;
class UcpScLayout;
class UcpScLayouts;

/// A small control that is painted into an area of its owner, without a window. One control may serve many areas, as
/// the expand button does the headers of all groups; its rectangle then follows from the area at hand.
class UcpSubControl {
public:
    UcpSubControl() = default;
    virtual ~UcpSubControl() = default;
    UcpSubControl(const UcpSubControl&) = delete;
    UcpSubControl& operator=(const UcpSubControl&) = delete;

    /// Whether a press of this button takes the mouse until the release. Only then a click can follow.
    bool CaptureLeftButton() const { return captureLeftButton_; }
    void SetCaptureLeftButton(bool capture) { captureLeftButton_ = capture; }
    bool CaptureRightButton() const { return captureRightButton_; }
    void SetCaptureRightButton(bool capture) { captureRightButton_ = capture; }
    /// When off, a double click arrives as another press.
    bool HandleDblClick() const { return handleDblClick_; }
    void SetHandleDblClick(bool handle) { handleDblClick_ = handle; }

    /// The edges that the control keeps its offset to. Between two edges it stretches, without any it is centred.
    Qt::Edges Anchors() const { return anchors_; }
    void SetAnchors(Qt::Edges anchors) { anchors_ = anchors; }
    // Offsets and sizes are pixels or, when negative, a percentage of the area's width or height. Changing one doesn't
    // repaint.
    int LeftOffset() const { return leftOffset_; }
    void SetLeftOffset(int offset) { leftOffset_ = offset; }
    int TopOffset() const { return topOffset_; }
    void SetTopOffset(int offset) { topOffset_ = offset; }
    int RightOffset() const { return rightOffset_; }
    void SetRightOffset(int offset) { rightOffset_ = offset; }
    int BottomOffset() const { return bottomOffset_; }
    void SetBottomOffset(int offset) { bottomOffset_ = offset; }
    int Width() const { return width_; }
    void SetWidth(int width) { width_ = width; }
    int Height() const { return height_; }
    void SetHeight(int height) { height_ = height; }

    /// The family of skin rectangles to draw with.
    const QString& SkinPrefix() const { return skinPrefix_; }
    void SetSkinPrefix(const QString& prefix) { skinPrefix_ = prefix; }
    Qt::CursorShape Cursor() const { return cursor_; }
    void SetCursor(Qt::CursorShape cursor);
    UcpScLayout* Owner() const { return owner_; }
    void SetOwner(UcpScLayout* owner) { owner_ = owner; }

    /// Never outside the area.
    QRect GetControlRect(const QRect& area) const;
    virtual void Draw(UcpDrawDescriptor*) {}
    /// Asks the owner to repaint.
    void Invalidate();
    /// Whether the mouse is over the control, and whether a button that is still held went down on it.
    bool IsActive(const QRect& rect) const;
    bool IsLeftDown(const QRect& rect) const;
    bool IsRightDown(const QRect& rect) const;

    virtual void MouseDown(Qt::MouseButton, Qt::KeyboardModifiers, int /*x*/, int /*y*/) { Invalidate(); }
    virtual void MouseMove(Qt::KeyboardModifiers, int /*x*/, int /*y*/) {}
    virtual void MouseUp(Qt::MouseButton, Qt::KeyboardModifiers, int /*x*/, int /*y*/) { Invalidate(); }
    /// Follows MouseUp when the button was pressed and released on the control.
    virtual void MouseClick(Qt::MouseButton, Qt::KeyboardModifiers, int /*x*/, int /*y*/) {}
    virtual void MouseDblClick(Qt::MouseButton, Qt::KeyboardModifiers, int /*x*/, int /*y*/) { Invalidate(); }
    virtual void MouseEnter(int /*x*/, int /*y*/) { Invalidate(); }
    virtual void MouseLeave() { Invalidate(); }

    /// The skin has changed, or the layout that the control is in.
    virtual void UpdateSkinData() {}

protected:
    /// Tells the owner, which may delete the control.
    void HandleEvent(const UcpScEventDescription& event);
    /// None while the control is in no layout.
    UcpScLayouts* layouts() const;

private:
    bool captureLeftButton_ = false, captureRightButton_ = false, handleDblClick_ = true;
    Qt::Edges anchors_;
    int leftOffset_ = 0, topOffset_ = 0, rightOffset_ = 0, bottomOffset_ = 0;
    int width_ = 20, height_ = 20;
    QString skinPrefix_;
    UcpScLayout* owner_ = nullptr;
    Qt::CursorShape cursor_ = Qt::ArrowCursor;
};

}  // namespace folioport::itemview
