#pragma once

#include "app/mediacontrols/timeline/items/TDorvBaseLine3.h"

namespace folioport::mediacontrols {

class TDorvLine3;

/// The header of a group of lines, which can be closed. The lines follow it in the container's list.
class TDorvLineGroup3 : public TDorvBaseLine3 {
public:
    TDorvLineGroup3() : TDorvBaseLine3(groupItem, QStringLiteral("DorvGroupLine")) {}

    enum Hit { onHead = 4, onButton = 5, onHeader = 6 };

    int LineCount() const { return lineCount_; }
    /// Null for an index that doesn't exist.
    TDorvLine3* GetLine(int index) const;
    /// For the container.
    void SetLineCount(int count);

    bool Expanded() const override { return isExpanded_; }
    /// Asks the container, whose handlers may refuse.
    void ExpandCollapse(bool expand) override;
    /// For the container.
    void setExpanded(bool isExpanded);

    /// The lines follow the visibility of their group.
    bool HideLineIfHideGroup() const { return hidesLines_; }
    void SetHideLineIfHideGroup(bool hides);
    /// The group and its lines.
    void SetEnabled(bool isEnabled) override;

    /// Relative to the corner of the item; empty without lines.
    QRect ButtonRect() const;
    int WidthHead() const override;

    int HitTest(const QPoint& point, TDorvDrawItem3* item = nullptr) override;
    int MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    int MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    int MouseMove(Qt::KeyboardModifiers modifiers, int x, int y, bool& accept) override;

    QRect GetRectForPaint() const override;

protected:
    void DrawItem(QPainter& painter, const QRect& rect) override;
    void DrawInternalArea(QPainter& painter, const QRect& rect) override;

private:
    int lineCount_ = 0;
    bool isExpanded_ = true;
    bool hidesLines_ = true;
};

/// Null for an item of another kind.
inline TDorvLineGroup3* asGroup(TDorvDrawItem3* item) {
    return item && item->ItemKind() == TDorvDrawItem3::groupItem ? static_cast<TDorvLineGroup3*>(item) : nullptr;
}
inline const TDorvLineGroup3* asGroup(const TDorvDrawItem3* item) { return asGroup(const_cast<TDorvDrawItem3*>(item)); }

}  // namespace folioport::mediacontrols
