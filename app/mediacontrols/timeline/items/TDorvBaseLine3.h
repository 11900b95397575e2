#pragma once

#include "app/mediacontrols/timeline/items/TDorvDrawItem3.h"

namespace folioport::mediacontrols {

/// What lines and the headers of groups share. Their heights are their own; the container stacks them when a place or
/// number is asked for.
class TDorvBaseLine3 : public TDorvDrawItem3 {
public:
    using TDorvDrawItem3::TDorvDrawItem3;

    /// The place in the container's list.
    int GlobalIndex() const;
    /// For the container.
    void setGlobalIndex(int index) { globalIndex_ = index; }
    /// Of a group: it is open. Of a line: the group that holds it is open.
    virtual bool Expanded() const = 0;
    /// Whether the item has a place among the others: it isn't hidden, nor in a closed group.
    virtual bool isShown() const { return Visible(); }
    bool IsVisible() const override { return isShown() && TDorvDrawItem3::IsVisible(); }
    /// How far the head of the item is indented.
    virtual int XOffset() const { return 0; }
    bool HeaderSelected() const { return isHeaderSelected_; }
    void SelectHeader(bool isSelected);

    QRect DrawRect() const override;
    /// For the container; without one it is the way to place an item.
    void SetDrawRect(const QRect& rect) override { drawRect_ = rect; }
    QRect GetItemRect() const override;
    /// Without a layout of the others, which the change of a height brings about.
    int GetHeight() const override { return drawRect_.height(); }
    void SetHeight(int height);

    /// Straight into the picture that the container keeps of all lines.
    void Draw(QPainter& painter) override;
    virtual void ExpandCollapse(bool expand) = 0;
    virtual int WidthHead() const = 0;
    void MakeVisible();

    int HitTest(const QPoint&, TDorvDrawItem3* = nullptr) override { return 0; }
    int MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    int MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    int MouseMove(Qt::KeyboardModifiers, int, int, bool&) override { return -1; }

private:
    QRect drawRect_;
    int globalIndex_ = -1;
    bool isHeaderSelected_ = false;
};

}  // namespace folioport::mediacontrols
