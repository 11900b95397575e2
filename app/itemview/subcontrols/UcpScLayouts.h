#pragma once

#include <QPoint>
#include <QRect>
#include <QString>
#include <Qt>
#include <memory>
#include <vector>

#include "app/itemview/subcontrols/UcpScLayout.h"

namespace folioport::controls {
class Skin;
}

namespace folioport::itemview {

class UcpSubControlsOwner;

/// All layouts of one owner. It finds the sub-control under the mouse, hands it the events, and remembers what is
/// pressed and who has captured the mouse.
class UcpScLayouts {
public:
    static constexpr const char* GlobalSkinPrefix = "SubControls";
    static constexpr const char* IconsSkinPrefix = "Icons";

    explicit UcpScLayouts(UcpSubControlsOwner* owner) : owner_(owner) {}
    ~UcpScLayouts();
    UcpScLayouts(const UcpScLayouts&) = delete;
    UcpScLayouts& operator=(const UcpScLayouts&) = delete;

    int Add(std::unique_ptr<UcpScLayout> layout);
    void Insert(int index, std::unique_ptr<UcpScLayout> layout);
    std::unique_ptr<UcpScLayout> Extract(int index);
    void Delete(int index);
    void Clear();
    void Move(int from, int to);
    UcpScLayout* GetLayout(int index) const;
    int GetCount() const { return static_cast<int>(layouts_.size()); }

    void MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    void MouseMove(Qt::KeyboardModifiers modifiers, int x, int y);
    void MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    void MouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    void MouseLeave();
    /// Ends press and capture without an event: the release won't come.
    void CancelPress();

    UcpSubControl* GetSubControlAt(int x, int y, const QRect& area, int layout) const;
    Qt::CursorShape GetCursorAt(int x, int y, bool& found);

    controls::Skin* SkinData() const { return skinData_; }
    void SetSkinData(controls::Skin* skin);
    const QString& SkinDataName() const { return skinDataName_; }
    void SetSkinDataName(const QString& name);
    void ChangeSkinData();

    UcpSubControlsOwner* Owner() const { return owner_; }
    bool Captured() const { return capturingButton_ != Qt::NoButton; }
    /// (−1, −1) while the mouse is elsewhere.
    const QPoint& LastMousePoint() const { return lastMousePoint_; }

    /// For a control's look: whether the mouse is in its rectangle, and whether the button went down there.
    bool IsActive(const QRect& rect) const;
    bool IsDown(Qt::MouseButton button, const QRect& rect) const;

private:
    static constexpr QPoint nowhere{-1, -1};
    struct Place;

    Place placeAt(const QPoint& point) const;
    QPoint* pressPoint(Qt::MouseButton button);

    std::vector<std::unique_ptr<UcpScLayout>> layouts_;
    UcpSubControlsOwner* owner_;
    QPoint leftPressPoint_ = nowhere, rightPressPoint_ = nowhere, lastMousePoint_ = nowhere, capturePoint_ = nowhere;
    Qt::MouseButton capturingButton_ = Qt::NoButton;
    controls::Skin* skinData_ = nullptr;
    QString skinDataName_;
};

}  // namespace folioport::itemview
