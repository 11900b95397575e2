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

/// One track of a timeline: a head with room for controls, and selections. Points are those of the container.
class TDorvLine3 : public SelectionLine {
public:
    TDorvLine3();
    ~TDorvLine3() override;

    // Selections. The line owns them.
    /// The times are 0 until the caller sets them.
    TDorvSelection3* AddSelection();
    TDorvSelection3* InsertSimpleSelection(int index);
    void InsertSelection(int index, std::unique_ptr<TDorvSelection3> selection);
    void DeleteSelection(int index);
    /// Null for an index that doesn't exist.
    std::unique_ptr<TDorvSelection3> takeSelection(int index);
    void ClearSelections();
    int GetSelectionCount() const { return static_cast<int>(selections_.size()); }
    TDorvSelection3* GetSelection(int index) const;
    void MoveSelection(int index, int newIndex);
    /// Drawn on top and hit first while the line is selected.
    TDorvSelection3* SelectSelection() const { return selectSelection_; }
    void setSelectSelection(TDorvSelection3* selection);
    int GetSelectSelectionIndex() const;
    void timesChanged(TDorvSelection3* selection) override;
    /// In the order of the list.
    const std::vector<TimeSpan>& times() const;

    // Controls in the head. The line owns them; they belong to the container's window. Their rectangles count from the
    // head's corner; of what lies outside the head, nothing is shown.
    int AddControl(QWidget* control);
    void DeleteControl(int index, bool destroy);
    void ClearControls(bool destroy);
    int GetControlCount() const { return static_cast<int>(controls_.size()); }
    QWidget* GetControl(int index) const;
    /// A negative width or height keeps the control's own. True when the control is hidden then.
    bool SetControlPos(int index, int left, int top, int width, int height);
    /// Puts the controls into their places; above `fixedHeight` the line doesn't show.
    void placeControls(int fixedHeight);

    /// The group that holds the line.
    TDorvLineGroup3* Group() const { return group_; }
    /// For the container.
    void setGroup(TDorvLineGroup3* group);
    int GetIndexInGroup() const;
    bool Expanded() const override;
    int XOffset() const override;
    /// Does nothing: only groups open and close.
    void ExpandCollapse(bool) override {}
    int WidthHead() const override;
    TDorvLine3* self() override { return this; }
    int TopSelectionOffset() const override;
    int BottomSelectionOffset() const override;

    void SetVisible(bool isVisible) override;
    void SetEnabled(bool isEnabled) override;
    void SetShowHint(bool showsHint) override;
    bool IsVisible() const override;
    void numberMembers() override;

    // The mouse. Answers are the index of the selection concerned, or −1.
    using Hit = LineGesture::Hit;
    int HitTest(const QPoint& point, TDorvDrawItem3* selection = nullptr) override;
    Hit FullHitTest(const QPoint& point, int& index);
    int MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    int MouseMove(Qt::KeyboardModifiers modifiers, int x, int y, bool& accept) override;
    int MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    bool DblClick(const QPoint& point) override;
    /// The selection that the running gesture has pressed.
    TDorvSelection3* pressedSelection() const { return gesture_.pressed(); }
    /// Ends the gesture without applying anything more.
    void cancelGesture();

    // Where a selection may go.
    enum Move { moveStart = 1, moveEnd = 2, moveWhole = 3 };
    /// Finds the place for a selection, which may be null, near the wanted one. For moveStart and moveEnd the first
    /// time is the moving edge. False when there is none.
    bool CorrectSuperPos(double& first, double& second, TDorvSelection3* selection, Move move, int snapClass,
                         bool startFirst);
    /// Shifts the place past one other selection when it must. False when the next one is in the way as well.
    bool ExistFreeSpace(double& start, double& end, const TDorvSelection3* selection) const;
    /// Where to insert a dragged selection: after the selection n − 1, or before the selection −n − 1.
    int GetInsertSelectionIndex(int x, const TDorvSelection3* selection) const;
    /// Inserts a selection of this line there, and closes the gap that it leaves.
    void SeparateContinualSelection(int place, TDorvSelection3* selection, double start, double end);
    /// Makes room for a selection between two limits by pushing the others aside; see the order of the limits.
    bool MoveSelection(int x1, int x2, bool noApply, bool pushRight, TDorvSelection3* selection, int minLeft,
                       int maxRight);

protected:
    QRect GetRectForPaint() const override;
    void DrawItem(QPainter& painter, const QRect& rect) override;
    void DrawInternalArea(QPainter& painter, const QRect& rect) override;

private:
    friend class LineGesture;

    struct Control {
        QPointer<QWidget> widget;
        QRect rect;
    };
    void drawBackground(QPainter& painter, const QRect& rect);

    std::vector<std::unique_ptr<TDorvSelection3>> selections_;
    mutable std::vector<TimeSpan> times_;
    mutable bool hasTimes_ = true;
    bool isNumbered_ = true;
    TDorvSelection3* selectSelection_ = nullptr;
    TDorvLineGroup3* group_ = nullptr;
    std::vector<Control> controls_;
    LineGesture gesture_;
};

}  // namespace folioport::mediacontrols
