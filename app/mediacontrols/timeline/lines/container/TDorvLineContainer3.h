#pragma once

#include <QPointer>
#include <QWidget>
#include <functional>
#include <memory>
#include <vector>

#include "app/controls/SkinControl.h"
#include "app/controls/SkinScrollBar.h"
#include "app/mediacontrols/timeline/items/TDorvMarkers3.h"
#include "app/mediacontrols/timeline/items/TDorvTimeLineParam3.h"
#include "app/mediacontrols/timeline/lines/container/TDorvDragDrop3.h"
#include "app/mediacontrols/timeline/lines/container/TimelineObject.h"
#include "app/util/drawing.h"

namespace folioport::mediacontrols {

class ContainerGesture;
class ContainerHints;
class ContainerPainter;
class Snapping;
class TDorvLine3;
class TDorvLineGroup3;

/// The scrolling body of a timeline: groups and lines below each other, the first of which can be fixed. It belongs to
/// a timeline, or stands alone; then positions are pixels.
class TDorvLineContainer3 : public QWidget, public controls::SkinControl {
public:
    explicit TDorvLineContainer3(QWidget* parent = nullptr);
    ~TDorvLineContainer3() override;

    /// Shared with all items. Events are those that it points to.
    TDorvTimeLineParam3& Param() { return param_; }
    const TDorvTimeLineParam3& Param() const { return param_; }

    // Groups and lines. An index that doesn't exist answers null, or −1.
    int GetItemCount() const { return static_cast<int>(param_.Items.size()); }
    TDorvBaseLine3* GetItem(int globalIndex) const;
    int GetLineCount() const { return GetItemCount() - groupCount_; }
    int GetGroupCount() const { return groupCount_; }
    TDorvLine3* GetLine(int lineIndex) const;
    TDorvLineGroup3* GetGroup(int groupIndex) const;
    int LineIndexToGlobalIndex(int lineIndex) const;
    int GlobalIndexToLineIndex(int globalIndex) const;
    int GroupIndexToGlobalIndex(int groupIndex) const;
    int GlobalIndexToGroupIndex(int globalIndex) const;
    /// A draw index counts groups, and lines outside them.
    int DrawIndexToGlobalIndex(int drawIndex) const;
    int IndexInGroupToGlobalIndex(const TDorvLineGroup3* group, int index) const;

    /// Without a group, places are draw indexes.
    TDorvLine3* AddLine(TDorvLineGroup3* group = nullptr);
    TDorvLine3* InsertLine(TDorvLineGroup3* group, int index);
    TDorvLine3* InsertLine(TDorvLineGroup3* group, int index, std::unique_ptr<TDorvLine3> line);
    TDorvLineGroup3* AddGroup();
    TDorvLineGroup3* InsertGroup(int drawIndex);
    TDorvLineGroup3* InsertGroup(int drawIndex, std::unique_ptr<TDorvLineGroup3> group);
    void DeleteLine(int lineIndex);
    /// Without its lines they stay, outside any group.
    void DeleteGroup(int groupIndex, bool withLines);
    void Clear();
    /// To the end of the group. 0 when both exist.
    int AddLineToGroup(int lineIndex, int groupIndex);
    void MoveLine(TDorvLine3* line, TDorvLineGroup3* group, int index);
    void MoveGroup(TDorvLineGroup3* group, int drawIndex);
    void MoveSelection(TDorvSelection3* selection, TDorvLine3* line, int index);

    bool ItemIsVisible(const TDorvBaseLine3* item) const;
    TDorvBaseLine3* GetNextVisibleItem(const TDorvBaseLine3* item) const;
    TDorvBaseLine3* GetPreviousVisibleItem(const TDorvBaseLine3* item) const;
    TDorvBaseLine3* GetNextVisibleItem(int globalIndex) const;
    TDorvBaseLine3* GetPreviousVisibleItem(int globalIndex) const;

    // What is active. Null for none.
    TDorvLine3* GetActivedLine() const;
    TDorvLineGroup3* GetActivedGroup() const;
    TDorvSelection3* GetSelectSelection() const { return selectSelection_; }

    // Layout.
    /// Numbers, stacks and places everything, and gives the scroll bar its range, when something has changed.
    void layoutAll();
    void invalidateLayout();
    /// Groups, and lines outside them, at the top that don't scroll.
    int GetFixedLines() const { return fixedLines_; }
    void SetFixedLines(int count);
    /// The bottom of what doesn't scroll.
    int fixedHeight() const;
    int ScrollPos() const { return scrollPos_; }
    /// Not owned. It is the timeline that shows and hides it.
    void SetVertScrollBar(controls::SkinScrollBar* bar);
    controls::SkinScrollBar* VertScrollBar() const { return scrollBar_; }
    /// How much of the lines doesn't fit; 0 when all do.
    int overflow() const { return overflow_; }
    void CollapseExpand(int globalIndex, bool expand);
    void ChangeLineHeight(TDorvBaseLine3* item, int height);
    void MakeVisible(TDorvBaseLine3* item);

    // Settings.
    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& caption);
    util::TDorvAlignStyle TLTextAlign() const { return textAlign_; }
    void SetTLTextAlign(util::TDorvAlignStyle align);
    void SetLineHeadWidth(int width);
    void SetLeftParagraph(int paragraph);
    /// Of lines and groups that are added later.
    void SetLineHeight(int height);
    void SetGroupHeight(int height);
    void SetHeadStyle(TDorvTLLineHeadType style) { param_.HeadStyle = style; }
    void SetTransparent(float opacity);
    void SetSuperPosition(TDorvTLSuperposition superposition);
    void SetReindexSelection(bool reindex);
    void SetShowHint(bool shows);
    bool ShowHint() const { return showsHint_; }
    bool ResizeLine = true;
    /// A press selects nothing.
    bool MoveOnlySelectedObject = false;

    // Painting.
    void BeginUpdate();
    void EndUpdate();
    bool isUpdating() const { return updateCount_ > 0; }
    /// The view of the ruler has changed.
    void Zoom();
    /// Everything is drawn anew; with selections, also from their data.
    void InvalidateTL(bool withSelections);
    /// Draws the lines anew, also during an update.
    void RedrawLines();
    /// Where dragged material would land; null hides it.
    void DrawDropRect(TDorvLine3* line, double start, double end);
    void BeginMoveCursor();
    void EndMoveCursor();
    void DrawMoveCursor(double position);
    double MoveCursorPos() const { return moveCursorPos_; }
    /// Pixels of the track area that a gesture marks across all lines.
    TDorvMarkers3& Guides() { return guides_; }

    // Hit tests.
    enum Hit {
        onBorder = 0,
        onNothing = 1,
        onLineHead = 2,
        onTrack = 3,
        onGroupHead = 4,
        onGroupButton = 5,
        onGroupHeader = 6,
        onBottomEdge = 7,
        onHeadEdge = 8,
    };
    Hit HitTest(int x, int y, int globalIndex) const;
    TDorvDrawItem3* GetObjectByCoordinate(int x, int y) const;
    std::vector<TimelineObject> GetObjectsListByCoordinate(int x, int y) const;

    // Snapping.
    bool FindAlign(TDorvSelection3* selection, double& position, bool alignEnd, int snapClass);
    void DragSelection(TDorvDragDrop3& drop);
    bool DragSelection(double& start, double& end, int snapClass, TDorvLine3* line);

    /// Whether a button is held on an item.
    bool hasGesture() const;

    void SetSkinData(controls::Skin* skin) override;
    void ChangeSkinData() override;

    // For the timeline.
    std::function<void()> OnItemsChanged;
    std::function<void(int width)> OnHeadWidthChanged;

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    friend class ContainerGesture;
    friend class ContainerPainter;

    TDorvTimeLineParam3 param_;
    int groupCount_ = 0, fixedLines_ = 0;
    int scrollPos_ = 0, overflow_ = 0;
    int updateCount_ = 0;
    double moveCursorPos_ = -1;
    bool showsHint_ = true;
    QString caption_;
    util::TDorvAlignStyle textAlign_ = util::alsNone;
    TDorvMarkers3 guides_;
    QPointer<controls::SkinScrollBar> scrollBar_;
    TDorvBaseLine3* activeItem_ = nullptr;
    TDorvSelection3* selectSelection_ = nullptr;
    std::unique_ptr<ContainerGesture> gesture_;
    std::unique_ptr<ContainerPainter> painter_;
};

}  // namespace folioport::mediacontrols
