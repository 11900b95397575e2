/*
 * Declares the timeline widget that callers use in place of its parts. Most settings live in the
 * container or its Param(), and the accessors here read and write them there without keeping
 * copies. Kept here are the buttons, the visibility of the bars and the two flags for full-height
 * marks, which TimelineQueries passes on to the ruler and the lines. The ruler's pointer is kept
 * by the queries, so Scale() is the one way to it. Link a ruler with SetScale() before adding
 * groups or lines.
 */
#pragma once

#include <QPointer>
#include <QStringList>
#include <QToolButton>
#include <QWidget>
#include <functional>
#include <memory>
#include <vector>

#include "app/controls/SkinControl.h"
#include "app/controls/SkinScrollBar.h"
#include "app/mediacontrols/ImageList.h"
#include "app/mediacontrols/timeline/items/TimelineEvents.h"
#include "app/mediacontrols/timeline/lines/container/TDorvLineContainer3.h"
#include "app/mediacontrols/timeline/lines/timeline/HorizontalScroll.h"

namespace folioport::mediacontrols {

class TDorvScaleSlider3;
class TimelineQueries;

// svAuto shows the vertical bar while the container overflows and the horizontal one while the
// view leaves something out. Even with svAlways, the horizontal bar stays hidden without a ruler.
enum TDorvTLScrollVisible { svHide, svAlways, svAuto };

/// A timeline of many tracks: buttons, a ruler, the lines under it and two scroll bars. It needs a ruler to work.
class TDorvTimeLine3 : public QWidget, public controls::SkinControl, public TimelineEvents, ImageList::Listener {
public:
    // Starts without a ruler, with the lines disabled and three buttons in the head.
    explicit TDorvTimeLine3(QWidget* parent = nullptr);
    ~TDorvTimeLine3() override;

    /// Not owned: a ruler that is unlinked goes back to the timeline's parent.
    TDorvScaleSlider3* Scale() const;
    // Null unlinks the present ruler and disables the lines; setting the same ruler again does
    // nothing. A linked ruler becomes a child of the timeline, which also sets its callbacks and
    // takes them away again on unlinking.
    void SetScale(TDorvScaleSlider3* scale);

    // Groups and lines. Without a ruler nothing is added or deleted.
    int GetItemCount() const { return container_->GetItemCount(); }
    int GetLineCount() const { return container_->GetLineCount(); }
    int GetGroupCount() const { return container_->GetGroupCount(); }
    TDorvBaseLine3* GetItems(int index) const { return container_->GetItem(index); }
    TDorvLine3* GetLines(int index) const { return container_->GetLine(index); }
    TDorvLineGroup3* GetGroup(int index) const { return container_->GetGroup(index); }
    TDorvLine3* GetActivedLine() const { return container_->GetActivedLine(); }
    TDorvLineGroup3* GetActivedGroup() const { return container_->GetActivedGroup(); }
    TDorvSelection3* GetSelectSelection() const { return container_->GetSelectSelection(); }
    TDorvBaseLine3* GetNextVisibleItem(const TDorvBaseLine3* item) const {
        return container_->GetNextVisibleItem(item);
    }
    TDorvBaseLine3* GetPreviousVisibleItem(const TDorvBaseLine3* item) const {
        return container_->GetPreviousVisibleItem(item);
    }

    // Returns null without a ruler, as do the other calls that add a line or a group.
    TDorvLine3* AddLine(TDorvLineGroup3* group = nullptr);
    TDorvLine3* InsertLine(TDorvLineGroup3* group, int index);
    // Takes the line over even when it can't be added: without a ruler it is destroyed with the
    // parameter, so the caller mustn't keep a plain pointer to it.
    TDorvLine3* InsertLine(TDorvLineGroup3* group, int index, std::unique_ptr<TDorvLine3> line);
    void DeleteLine(int index);
    void DeleteLine(const TDorvLine3* line);
    TDorvLineGroup3* AddGroup();
    TDorvLineGroup3* InsertGroup(int index);
    // Ownership passes as with a line: without a ruler the group is destroyed and null is
    // returned.
    TDorvLineGroup3* InsertGroup(int index, std::unique_ptr<TDorvLineGroup3> group);
    void DeleteGroup(int index, bool withLines);
    void DeleteGroup(const TDorvLineGroup3* group, bool withLines);
    // Returns -1 without a ruler.
    int AddLineToGroup(int lineIndex, int groupIndex);
    // Looks the group up by its index and passes on whatever GetGroup() returns. The moves go to
    // the container without a check for the ruler.
    void MoveLine(TDorvLine3* line, int groupIndex, int index) { MoveLine(line, GetGroup(groupIndex), index); }
    void MoveLine(TDorvLine3* line, TDorvLineGroup3* group, int index) { container_->MoveLine(line, group, index); }
    /// Within its own group.
    void MoveLine(TDorvLine3* line, int index);
    void MoveGroup(TDorvLineGroup3* group, int index) { container_->MoveGroup(group, index); }
    void MoveSelection(TDorvSelection3* selection, TDorvLine3* line, int index) {
        container_->MoveSelection(selection, line, index);
    }
    void Clear() { container_->Clear(); }

    // Points are those of the timeline.
    TDorvDrawItem3* GetObjectByCoordinate(int X, int Y) const;
    std::vector<TimelineObject> GetObjectsListByCoordinate(int X, int Y) const;
    // Expects drop.Y in the timeline's coordinates and leaves it so. The fields for the hit line
    // and the positions are output: they are reset to null and -1 before the container looks, so
    // values put there beforehand are lost.
    void CheckDragSelection(TDorvDragDrop3& drop);
    // Works on positions instead of a point, so nothing is shifted. Both ends are taken by
    // reference and may come back changed. The container expects the snap class before the line,
    // the other way round than here.
    bool CheckDragSelection(double& start, double& end, TDorvLine3* line, int snapClass) {
        return container_->DragSelection(start, end, snapClass, line);
    }
    void DrawDropRect(TDorvLine3* line, double start, double end) { container_->DrawDropRect(line, start, end); }

    void ZoomIn();
    void ZoomOut();
    void ZoomFull();
    void BeginMoveCursor();
    void EndMoveCursor();
    void DrawMoveCursor(double position);
    // Without a ruler the container's own cursor position is returned.
    double GetMoveCursorPos() const;

    /// Meanwhile ruler and lines show their last picture.
    void BeginUpdate();
    // Needs the same ruler, or lack of one, as at BeginUpdate(), since each call goes to the ruler
    // if there is one and to the container otherwise.
    void EndUpdate();
    /// Also during an update.
    void RedrawLines() { container_->RedrawLines(); }
    void FullRedrawLines(bool withSelections) { container_->InvalidateTL(withSelections); }

    // Look.
    int ClientWidth() const { return container_->width(); }
    int ClientHeight() const { return container_->height(); }
    int HeadWidth() const { return container_->Param().HeadWidth; }
    // The container stores the width. When it reports a change, the timeline lays out its children
    // and then calls OnHeadChange.
    void SetHeadWidth(int width) { container_->SetLineHeadWidth(width); }
    TDorvTLLineHeadType HeadStyle() const { return container_->Param().HeadStyle; }
    void SetHeadStyle(TDorvTLLineHeadType style) { container_->SetHeadStyle(style); }
    int LineHeight() const { return container_->Param().LineHeight; }
    void SetLineHeight(int height) { container_->SetLineHeight(height); }
    int GroupHeight() const { return container_->Param().GroupHeight; }
    void SetGroupHeight(int height) { container_->SetGroupHeight(height); }
    int FixedLines() const { return container_->GetFixedLines(); }
    void SetFixedLines(int count) { container_->SetFixedLines(count); }
    int Paragraph() const { return container_->Param().Paragraph; }
    void SetParagraph(int paragraph) { container_->SetLeftParagraph(paragraph); }
    const QString& Caption() const { return container_->Caption(); }
    void SetCaption(const QString& caption) { container_->SetCaption(caption); }
    util::TDorvAlignStyle TLTextAlign() const { return container_->TLTextAlign(); }
    void SetTLTextAlign(util::TDorvAlignStyle align) { container_->SetTLTextAlign(align); }
    // The opacity is stored in the container's parameters under this name and set through
    // SetTransparent().
    float TransparentCrossSelection() const { return container_->Param().TransparentCrossSelection; }
    void SetTransparentCrossSelection(float opacity) { container_->SetTransparent(opacity); }
    /// The playback position and the position are lines across the container.
    bool FullCursor() const { return hasFullCursor_; }
    // Repaints the lines, which learn of the flag through TimelineQueries.
    void SetFullCursor(bool isFull);
    /// Edges that are moved are marked across the container.
    bool FullSelBound() const { return hasFullBounds_; }
    void SetFullSelBound(bool isFull);
    TDorvTLScrollVisible ShowVScroll() const { return showsVertical_; }
    // svHide also takes the bar away from the container, so the container no longer has one to
    // work with.
    void SetShowVScroll(TDorvTLScrollVisible shows);
    TDorvTLScrollVisible ShowHScroll() const { return showsHorizontal_; }
    void SetShowHScroll(TDorvTLScrollVisible shows);
    /// The steps of the vertical bar; 0 while it is hidden.
    int GetVSmallChange() const;
    int GetVLargeChange() const;

    int ButtonCount() const { return buttonCount_; }
    // Negative counts are taken as 0, which leaves a single disabled button. Three built-in
    // drawings exist; further buttons need an image list for a picture and OnButtonClick for an
    // effect.
    void SetButtonCount(int count);
    const QStringList& ButtonHint() const { return buttonHints_; }
    // Hints belong to the buttons by index. The list may be shorter than the button count, and the
    // rest then have no hint.
    void SetButtonHint(const QStringList& hints);
    /// Pictures of the buttons. Not owned; it has to outlive its use here.
    ImageList* GetImageList() const { return images_; }
    // Null goes back to the built-in drawings. If the list announces its deletion, the timeline
    // does the same by itself.
    void SetImageList(ImageList* images);
    bool ShowHint() const { return container_->ShowHint(); }
    void SetShowHint(bool shows);
    /// Whether the lines can get the focus.
    bool TabStop() const { return container_->focusPolicy() != Qt::NoFocus; }
    void SetTabStop(bool takesFocus) { container_->setFocusPolicy(takesFocus ? Qt::StrongFocus : Qt::NoFocus); }

    // Behaviour.
    TDorvTLSuperposition Superposition() const { return container_->Param().Superposition; }
    void SetSuperposition(TDorvTLSuperposition superposition) { container_->SetSuperPosition(superposition); }
    /// The distance in pixels within which edges snap; 0 for never.
    int AlignInterval = 0;
    bool AlignToCursor() const { return container_->Param().AlignToCursor; }
    // Written straight to the parameters without a repaint. TimelineQueries::snap() switches the
    // flag off for the length of its search and then restores it, so a change made during that
    // search would be lost.
    void SetAlignToCursor(bool aligns) { container_->Param().AlignToCursor = aligns; }
    /// A trimmed selection stays as it is until the release; a frame shows what it will be.
    bool DrawMoveRectIfSelectChange() const { return container_->Param().DrawMoveRectIfSelectChange; }
    void SetDrawMoveRectIfSelectChange(bool draws) { container_->Param().DrawMoveRectIfSelectChange = draws; }
    bool UseLBoundWhenMoveSelection() const { return container_->Param().UseLBoundWhenMoveSelection; }
    void SetUseLBoundWhenMoveSelection(bool uses) { container_->Param().UseLBoundWhenMoveSelection = uses; }
    bool UseRBoundWhenMoveSelection() const { return container_->Param().UseRBoundWhenMoveSelection; }
    void SetUseRBoundWhenMoveSelection(bool uses) { container_->Param().UseRBoundWhenMoveSelection = uses; }
    bool ReindexSelection() const { return container_->Param().ReindexSelection; }
    void SetReindexSelection(bool reindex) { container_->SetReindexSelection(reindex); }
    bool ResizeLine() const { return container_->ResizeLine; }
    void SetResizeLine(bool resizes) { container_->ResizeLine = resizes; }
    bool MoveOnlySelectedObject() const { return container_->MoveOnlySelectedObject; }
    void SetMoveOnlySelectedObject(bool only) { container_->MoveOnlySelectedObject = only; }

    // Calls made on the container directly pass by the checks for a ruler that the methods above
    // make.
    TDorvLineContainer3& Container() const { return *container_; }
    controls::SkinScrollBar& VScrollBar() { return *verticalBar_; }
    controls::SkinScrollBar& HScrollBar() { return *horizontalBar_; }

    // Hands the skin to the container and both bars before dressing the timeline itself; null
    // brings back the default palette.
    void SetSkinData(controls::Skin* skin) override;
    void ChangeSkinData() override;

    // Called after the children have been placed, so a handler finds the new layout.
    std::function<void(QWidget* Sender, int width)> OnHeadChange;
    /// In place of zooming in, out, and to the whole range.
    std::function<void(QWidget* Sender, int index)> OnButtonClick;

    QSize sizeHint() const override { return {640, 320}; }

    /// Places everything anew.
    void IsHeadChange();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void imagesChanged() override;
    void imagesDeleted() override;
    // Expects that no other ruler is linked; SetScale() calls unlink() first. What is set on the
    // ruler here has to be undone there.
    void link(TDorvScaleSlider3* scale);
    void unlink();
    // Shows or hides the bar as its setting and the lines' overflow demand, and lays out again
    // just when that changes.
    void showVerticalBar();
    void showHorizontalBar();
    // Changes the number of buttons and then calls dressButtons(), which sets their look alone.
    // New pictures, hints or skins need just the latter.
    void makeButtons();
    void dressButtons();
    void pressButton(int index);

    // Holds the ruler's pointer. The container and the ruler point to this object, so the
    // destructor unlinks the ruler and deletes the container while it still exists.
    std::unique_ptr<TimelineQueries> queries_;
    TDorvLineContainer3* container_;
    controls::SkinScrollBar *verticalBar_, *horizontalBar_;
    // Has to stay below horizontalBar_: members are initialized in the order of declaration, and
    // this one binds to the bar.
    HorizontalScroll horizontalScroll_;
    std::vector<QToolButton*> buttons_;  // one that is disabled for a count of 0
    int buttonCount_ = 3;
    QStringList buttonHints_;
    ImageList* images_ = nullptr;
    // Empty while there is no image list or skin.
    Subscription imagesSubscription_, skinSubscription_;
    controls::Skin* skin_ = nullptr;
    bool hasFullCursor_ = true, hasFullBounds_ = true;
    TDorvTLScrollVisible showsVertical_ = svAuto, showsHorizontal_ = svAuto;
};

}  // namespace folioport::mediacontrols
