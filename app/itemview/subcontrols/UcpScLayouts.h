#pragma once

#include <QPoint>
#include <QString>

#include "app/itemview/subcontrols/UcpScLayout.h"

namespace folioport::controls {
class Skin;
}

namespace folioport::itemview {

class UcpSubControlsOwner;

/// All layouts of one owner. It finds the sub-control under the mouse, hands it the events, and remembers what is
/// pressed and who has captured the mouse.
class UcpScLayouts : public OwningList<UcpScLayouts, UcpScLayout> {
public:
    static constexpr const char* GlobalSkinPrefix = "SubControls";
    static constexpr const char* IconsSkinPrefix = "Icons";

    explicit UcpScLayouts(UcpSubControlsOwner* owner) : owner_(owner) {}

    UcpScLayout* GetLayout(int index) const { return at(index); }
    UcpSubControlsOwner* Owner() const { return owner_; }

    void MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    void MouseMove(Qt::KeyboardModifiers modifiers, int x, int y);
    void MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    void MouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    void MouseLeave();
    /// Ends press and capture without an event: the release won't come.
    void CancelPress();

    UcpSubControl* GetSubControlAt(int x, int y, const QRect& area, int layout) const;
    Qt::CursorShape GetCursorAt(int x, int y, bool& found) const;

    controls::Skin* SkinData() const { return skinData_; }
    void SetSkinData(controls::Skin* skin);
    const QString& SkinDataName() const { return skinDataName_; }
    void SetSkinDataName(const QString& name);
    void ChangeSkinData();

    /// Whether a control has taken the mouse until the release.
    bool Captured() const { return capturingButton_ != Qt::NoButton; }
    /// For the look of a control in this rectangle: whether the mouse is in it, and whether a button that is still held
    /// went down in it. While the mouse is captured, that holds only for the one who has it.
    bool IsActive(const QRect& rect) const;
    bool IsDown(Qt::MouseButton button, const QRect& rect) const;

private:
    static constexpr QPoint nowhere{-1, -1};

    struct Place {
        QRect area;
        std::shared_ptr<UcpSubControl> control;
    };
    Place placeAt(const QPoint& point) const;
    void setPressPoint(Qt::MouseButton button, const QPoint& point);

    UcpSubControlsOwner* owner_;
    QPoint leftPressPoint_ = nowhere, rightPressPoint_ = nowhere;
    QPoint lastMousePoint_ = nowhere;
    QPoint capturePoint_ = nowhere;
    Qt::MouseButton capturingButton_ = Qt::NoButton;
    controls::Skin* skinData_ = nullptr;
    QString skinDataName_;
};

}  // namespace folioport::itemview
