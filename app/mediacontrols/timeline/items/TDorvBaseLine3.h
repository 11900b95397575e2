#pragma once

#include "app/mediacontrols/timeline/items/TDorvDrawItem3.h"

namespace folioport::mediacontrols {

/// What lines and the headers of groups share.
class TDorvBaseLine3 : public TDorvDrawItem3 {
public:
    using TDorvDrawItem3::TDorvDrawItem3;

    /// The place in the container's list.
    int GlobalIndex = -1;
    /// Of a group: it is open. Of a line: the group that holds it is open.
    bool Expanded = true;
    /// How far the head of the item is indented.
    int XOffset = 0;
    bool HeaderSelected = false;

    QRect DrawRect() const override { return drawRect_; }
    void SetDrawRect(const QRect& rect) override { drawRect_ = rect; }
    int GetHeight() const override;
    QRect GetItemRect() const override;

    /// The container lays its items out anew.
    virtual void SetHeight(int height) = 0;
    virtual void SetParagraph(int) {}
    virtual void ExpandCollapse(bool expand) = 0;
    virtual int WidthHead() const = 0;
    void MakeVisible();

    /// A flag, not a count.
    virtual void BeginUpdate() { isUpdating_ = true; }
    virtual void EndUpdate() { isUpdating_ = false; }
    bool Updating() const { return isUpdating_; }

    int HitTest(const QPoint&, TDorvDrawItem3* = nullptr) override { return 0; }
    int MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    int MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    int MouseMove(Qt::KeyboardModifiers, int, int, bool&) override { return -1; }

private:
    QRect drawRect_;
    bool isUpdating_ = false;
};

}  // namespace folioport::mediacontrols
