#pragma once

#include <QString>

#include "app/itemview/subcontrols/UcpSubControlsOwner.h"

namespace folioport::controls {
class Skin;
}

namespace folioport::itemview {

class UcpInvalidateInfo;

/// A helper of a view that draws a part of what it shows and handles its input: the item view the items, the header
/// view of groups their headers.
class UcpViewPart : public UcpSubControlsOwner {
public:
    explicit UcpViewPart(QObject* parent = nullptr) : UcpSubControlsOwner(parent) {}

    controls::Skin* SkinData() const { return skinData_; }
    virtual void SetSkinData(controls::Skin* skin);
    const QString& SkinDataName() const { return skinDataName_; }
    virtual void SetSkinDataName(const QString& name);
    virtual void ChangeSkinData();
    /// The family of skin rectangles to draw with. A blank one is ignored.
    const QString& SkinPrefix() const { return skinPrefix_; }
    virtual void SetSkinPrefix(const QString& prefix);
    /// Shown over what the part draws.
    Qt::CursorShape Cursor() const { return cursor_; }
    virtual void SetCursor(Qt::CursorShape cursor);

    /// Keys go to this part, or to the view again.
    void SetFocused();
    void RestoreFocus();
    /// All mouse input goes to this part, until it is released as often.
    bool SetCapture();
    void ReleaseCapture();
    /// Repaints a part of the view, or all of it without `info`. False when all is repainted.
    bool Invalidate(const UcpInvalidateInfo* info = nullptr);

    /// The cursor for a point; `handled` tells whether the point is this part's.
    virtual Qt::CursorShape GetCursorAt(int x, int y, bool& handled) = 0;
    /// Plain text; an empty one shows no hint.
    virtual QString GetHintText(int /*x*/, int /*y*/) { return {}; }
    virtual void DoShowHint(int x, int y);

    virtual void MouseEnter(int /*x*/, int /*y*/) {}
    virtual void KeyDown(Qt::Key, bool& /*handled*/) {}
    virtual void KeyUp(Qt::Key, bool& /*handled*/) {}
    virtual void KeyPress(Qt::Key, bool& /*handled*/) {}
    virtual void OnKillFocus() {}

    void SubControlsInvalidate() override { Invalidate(); }

private:
    controls::Skin* skinData_ = nullptr;
    QString skinDataName_;
    QString skinPrefix_ = QStringLiteral("Default");
    Qt::CursorShape cursor_ = Qt::ArrowCursor;
};

}  // namespace folioport::itemview
