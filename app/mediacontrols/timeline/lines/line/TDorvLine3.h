#pragma once

#include <QPointer>
#include <memory>
#include <vector>

#include "app/mediacontrols/timeline/clips/selection/SelectionLine.h"
#include "app/mediacontrols/timeline/lines/line/LineGesture.h"
#include "app/mediacontrols/timeline/lines/line/TimeSpan.h"

namespace folioport::mediacontrols {

class TDorvLineGroup3;
class TDorvSelection3;
struct TDorvLineSkinData;

/// One track of a timeline: a head with room for controls, and selections. Points are those of the container.
class TDorvLine3 : public SelectionLine {
public:
    TDorvLine3();
    ~TDorvLine3() override;

    // Selections. The line owns them, and puts them into order when somebody asks for one by its place.
    /// The times are 0 until the caller sets them.
    TDorvSelection3* AddSelection() { return InsertSimpleSelection(GetSelectionCount()); }
    TDorvSelection3* InsertSimpleSelection(int index);
    void InsertSelection(int index, std::unique_ptr<TDorvSelection3> selection);
    void DeleteSelection(int index);
    /// Null for an index that doesn't exist.
    std::unique_ptr<TDorvSelection3> takeSelection(int index);
    void ClearSelections();
    int GetSelectionCount() const { return static_cast<int>(selections_.size()); }
    TDorvSelection3* GetSelection(int index) const;
    void MoveSelection(int index, int newIndex);
    /// Their order or their numbers may be wrong.
    void IndexSelectionList() { isNumbered_ = hasTimes_ = false; }
    /// Drawn on top and hit first while the line is selected.
    TDorvSelection3* SelectSelection() const { return selectSelection_; }
    void setSelectSelection(TDorvSelection3* selection);
    int GetSelectSelectionIndex() const;
    /// In the order of the selections.
    const std::vector<TimeSpan>& times() const;
    /// Those that touch a range of pixels of the track area.
    std::vector<TDorvSelection3*> selectionsBetween(int left, int right) const;

    // Controls in the head. The line owns them, and the container shows them. Their rectangles count from the head's
    // corner and stay as they are given; of what lies outside the head nothing is seen.
    int AddControl(QWidget* control);
    void DeleteControl(int index, bool destroy);
    void ClearControls(bool destroy);
    int GetControlCount() const { return static_cast<int>(controls_.size()); }
    QWidget* GetControl(int index) const;
    /// A negative width or height keeps the control's own. True when nothing of it is seen.
    bool SetControlPos(int index, int left, int top, int width, int height);
    /// The line has another place. What lies above `fixedHeight` isn't seen.
    void placeControls(int fixedHeight);
    int fixedHeight() const { return fixedHeight_; }

    /// The group that holds the line.
    TDorvLineGroup3* Group() const { return group_; }
    /// For the container.
    void setGroup(TDorvLineGroup3* group);
    int GetIndexInGroup() const;
    bool Expanded() const override;
    bool isShown() const override;
    int XOffset() const override;
    /// Only groups open and close.
    void ExpandCollapse(bool) override {}
    int WidthHead() const override;

    void SetVisible(bool isVisible) override;
    void SetEnabled(bool isEnabled) override;
    void SetShowHint(bool showsHint) override;

    // The mouse. Answers are the index of the selection concerned, or −1.
    int HitTest(const QPoint& point, TDorvDrawItem3* selection = nullptr) override;
    LineGesture::Hit FullHitTest(const QPoint& point, int& index) const { return gesture_.fullHitTest(point, index); }
    int MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    int MouseMove(Qt::KeyboardModifiers modifiers, int x, int y, bool& accept) override;
    int MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    bool DblClick(const QPoint& point) override;
    /// The selection that the running gesture has pressed.
    TDorvSelection3* pressedSelection() const { return gesture_.pressed(); }
    /// Ends the gesture without changing anything more.
    void cancelGesture() { gesture_.cancel(); }

    // For the selections.
    TDorvLine3* self() override { return this; }
    int TopSelectionOffset() const override;
    int BottomSelectionOffset() const override;
    void timesChanged(TDorvSelection3* selection) override;
    void numberMembers() const override;

    QRect GetRectForPaint() const override;

protected:
    void DrawItem(QPainter& painter, const QRect& rect) override;
    void DrawInternalArea(QPainter& painter, const QRect& rect) override;

private:
    struct Control {
        QPointer<QWidget> widget;
        QRect rect;
    };
    const TDorvLineSkinData* skin() const;
    void drawWithSkin(QPainter& painter, const QRect& head, const QRect& track, const TDorvLineSkinData& skin) const;
    void drawPlain(QPainter& painter, const QRect& head, const QRect& track) const;
    bool place(const Control& control) const;
    void destroy(const Control& control) const;

    mutable std::vector<std::unique_ptr<TDorvSelection3>> selections_;
    mutable std::vector<TimeSpan> times_;
    mutable bool isNumbered_ = true, hasTimes_ = false;
    TDorvSelection3* selectSelection_ = nullptr;
    TDorvLineGroup3* group_ = nullptr;
    std::vector<Control> controls_;
    int fixedHeight_ = 0;
    LineGesture gesture_{*this};
};

/// Null for an item of another kind.
inline TDorvLine3* asLine(TDorvDrawItem3* item) {
    return item && item->ItemKind() == TDorvDrawItem3::lineItem ? static_cast<TDorvLine3*>(item) : nullptr;
}
inline const TDorvLine3* asLine(const TDorvDrawItem3* item) { return asLine(const_cast<TDorvDrawItem3*>(item)); }

}  // namespace folioport::mediacontrols
