#pragma once

#include <QObject>
#include <QPoint>
#include <QRect>

#include "app/itemview/subcontrols/UcpScLayouts.h"

namespace folioport::itemview {

class UcpScEventDescription;
class UcpView;

/// What shows sub-controls: a view, the renderer of items, the headers of groups. Its mouse events pass through the
/// `Do…` methods: the sub-controls come first, then, unless one of them has taken the mouse, the owner's own hooks.
class UcpSubControlsOwner : public QObject {
public:
    explicit UcpSubControlsOwner(QObject* parent = nullptr) : QObject(parent), layouts_(this) {}

    UcpScLayouts& Layouts() { return layouts_; }
    bool SubControlCaptured() const { return layouts_.Captured(); }

    void DoMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    void DoMouseMove(Qt::KeyboardModifiers modifiers, int x, int y);
    void DoMouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    void DoMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    void DoMouseLeave();
    /// The release won't come, as a menu, a dialog or a hidden window keeps it: ends press and capture, without a
    /// click. Whoever has more that lasts from press to release ends that too.
    virtual void CancelPress() { layouts_.CancelPress(); }

    /// Repaints what shows the sub-controls.
    virtual void SubControlsInvalidate() = 0;
    /// The layout that applies at a point and the area that it fills; −1 without one.
    virtual int SubControlsGetActiveLayoutAt(const QPoint& point, QRect& area);
    /// False when another has the mouse.
    virtual bool SubControlsSetCapture();
    virtual void SubControlsReleaseCapture();
    /// The event lives only as long as the call.
    virtual void SubControlsOnEvent(const UcpScEventDescription* /*event*/) {}
    /// The cursor under the mouse may have changed.
    virtual void SubControlsSetCursor();

protected:
    virtual void MouseDown(Qt::MouseButton, Qt::KeyboardModifiers, int /*x*/, int /*y*/) {}
    virtual void MouseMove(Qt::KeyboardModifiers, int /*x*/, int /*y*/) {}
    virtual void MouseUp(Qt::MouseButton, Qt::KeyboardModifiers, int /*x*/, int /*y*/) {}
    virtual void MouseDblClick(Qt::MouseButton, Qt::KeyboardModifiers, int /*x*/, int /*y*/) {}
    virtual void MouseLeave() {}

    /// The view that manages mouse capture and cursor for this owner; null while there is none.
    virtual UcpView* viewOfSubControls() = 0;

private:
    UcpScLayouts layouts_;
};

}  // namespace folioport::itemview
