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
#include "app/mediacontrols/timeline/lines/container/ContainerLayout.h"
#include "app/mediacontrols/timeline/lines/container/ItemList.h"
#include "app/mediacontrols/timeline/lines/container/TDorvDragDrop3.h"
#include "app/mediacontrols/timeline/lines/container/TimelineObject.h"
#include "app/util/drawing.h"

namespace folioport::mediacontrols {

class ContainerGesture;
class ContainerPainter;
class TDorvLine3;
class TDorvLineGroup3;

/// The scrolling body of a timeline: groups and lines below each other, the first of which can be fixed. It belongs to
/// a timeline, or stands alone; then positions are pixels.
class TDorvLineContainer3 : public QWidget, public controls::SkinControl {
public:
    explicit TDorvLineContainer3(QWidget* parent = nullptr);
    ~TDorvLineContainer3() override;

    /// Shared with all items. Events are those that it points to.
    TDorvTimeLineParam3& Param() { return *param_; }
    const TDorvTimeLineParam3& Param() const { return *param_; }

    // Groups and lines. An index that doesn't exist answers null, or −1.
    int GetItemCount() const { return list_.count(); }
    TDorvBaseLine3* GetItem(int globalIndex) const { return list_.at(globalIndex); }
    int GetLineCount() const { return list_.count() - list_.groupCount(); }
    int GetGroupCount() const { return list_.groupCount(); }
    TDorvLine3* GetLine(int lineIndex) const;
    TDorvLineGroup3* GetGroup(int groupIndex) const;
    int LineIndexToGlobalIndex(int lineIndex) const { return list_.positionOfLine(lineIndex); }
    int GlobalIndexToLineIndex(int globalIndex) const;
    int GroupIndexToGlobalIndex(int groupIndex) const { return list_.positionOfGroup(groupIndex); }
    int GlobalIndexToGroupIndex(int globalIndex) const;
    /// A draw index counts groups, and lines outside them.
    int DrawIndexToGlobalIndex(int drawIndex) const { return list_.positionOfEntry(drawIndex); }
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

    bool ItemIsVisible(const TDorvBaseLine3* item) const { return item && item->isShown(); }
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
    void layoutAll() { layout_.layoutAll(); }
    /// Groups, and lines outside them, at the top that don't scroll.
    int GetFixedLines() const { return layout_.fixedEntries(); }
    void SetFixedLines(int count) { layout_.setFixedEntries(count); }
    bool isFixed(const TDorvBaseLine3* item) const { return item->GlobalIndex() < layout_.firstScrolling(); }
    /// The bottom of what doesn't scroll.
    int fixedHeight() const { return layout_.fixedHeight(); }
    int ScrollPos() const { return layout_.scrollPos(); }
    /// False at the end.
    bool scrollBy(int distance);
    /// How much of the lines doesn't fit; 0 when all do.
    int overflow() const { return layout_.overflow(); }
    /// Not owned. Without one the lines don't scroll.
    void SetVertScrollBar(controls::SkinScrollBar* bar) { layout_.setScrollBar(bar); }
    void CollapseExpand(int globalIndex, bool expand);
    void ChangeLineHeight(TDorvBaseLine3* item, int height);
    void MakeVisible(const TDorvBaseLine3* item) { layout_.makeVisible(item); }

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
    void SetHeadStyle(TDorvTLLineHeadType style) { param_->HeadStyle = style; }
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
    bool isPlaying() const { return isPlaying_; }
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
    /// Alt keeps everything from snapping.
    bool isAltDown() const;

    void SetSkinData(controls::Skin* skin) override;
    void ChangeSkinData() override;

    // For the timeline.
    /// After each layout.
    std::function<void()> OnItemsChanged;
    std::function<void(int width)> OnHeadWidthChanged;

    // For the classes that work for the container.
    const ItemList& list() const { return list_; }
    ContainerGesture& gesture() { return *gesture_; }
    const ContainerGesture& gesture() const { return *gesture_; }
    /// Puts the item before the one that is at a position now.
    void moveLineBefore(TDorvLine3* line, TDorvLineGroup3* group, int position);
    void moveGroupBefore(TDorvLineGroup3* group, int position);
    void setItemHeight(TDorvBaseLine3* item, int height);
    void showGuides(const std::vector<int>& pixels);
    void itemsMoved();

protected:
    bool event(QEvent* event) override;
    void changeEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dragMoveEvent(QDragMoveEvent* event) override;
    void dragLeaveEvent(QDragLeaveEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    void giveSettings(TDorvBaseLine3& item) const;
    void insert(int position, std::unique_ptr<TDorvBaseLine3> item, TDorvLineGroup3* group);
    void remove(int position);
    /// Clears every reference to an item that is deleted.
    void forget(const TDorvDrawItem3* item);
    void visibilityChanged(TDorvDrawItem3* item);
    void selectItem(TDorvDrawItem3* item);
    void selectSelection(TDorvSelection3* selection);
    void selectLine(TDorvBaseLine3* item);
    void showHint(const QPoint& point, const QPoint& globalPoint);
    void dragOver(QDropEvent* event, DragState state);

    std::shared_ptr<TDorvTimeLineParam3> param_;  // outlives the container in a handler that deletes it
    ItemList list_;
    ContainerLayout layout_;
    std::shared_ptr<ContainerGesture> gesture_;
    std::unique_ptr<ContainerPainter> painter_;
    TDorvMarkers3 guides_;
    Subscription skinSubscription_;

    TDorvBaseLine3* activeItem_ = nullptr;
    TDorvSelection3* selectSelection_ = nullptr;
    int updateCount_ = 0;
    double moveCursorPos_ = -1;
    bool isPlaying_ = false;
    int wheelDelta_ = 0;  // less than a notch
    bool showsHint_ = true;
    QString caption_;
    util::TDorvAlignStyle textAlign_ = util::alsNone;
};

}  // namespace folioport::mediacontrols
