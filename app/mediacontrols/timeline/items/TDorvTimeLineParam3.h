#pragma once

#include <QSet>
#include <QWidget>
#include <functional>
#include <memory>
#include <vector>

#include "app/controls/Skin.h"
#include "app/mediacontrols/timeline/items/ParentQueries.h"
#include "app/mediacontrols/timeline/items/TimelineEvents.h"

namespace folioport::mediacontrols {

/// When the heads of lines show their handles.
enum TDorvTLLineHeadType { lhtNone, lhtMouse, lhtAuto, lhtAll };

/// What happens where selections of a line would overlap.
enum TDorvTLSuperposition {
    spNone,
    spBetween,
    spInsertIn,       // they may; the upper ones are translucent
    spInsertAndMove,  // a moved selection is inserted, its neighbours make room
};

/// What the items of a container share: its list, its sizes and settings, and the ways back to it and to the timeline.
struct TDorvTimeLineParam3 {
    TDorvTimeLineParam3();
    ~TDorvTimeLineParam3();
    TDorvTimeLineParam3(const TDorvTimeLineParam3&) = delete;
    TDorvTimeLineParam3& operator=(const TDorvTimeLineParam3&) = delete;

    /// The container; null for items that are used alone.
    QWidget* Owner = nullptr;
    /// The timeline, or the container that has none.
    QWidget* Sender = nullptr;
    /// Never null.
    const TimelineEvents* Events;
    ParentQueries* Parent = &ParentQueries::none();
    controls::Skin* SkinData = nullptr;

    /// Every group and line in display order: a group's lines follow it.
    std::vector<std::unique_ptr<TDorvBaseLine3>> Items;

    // What items ask of the container.
    /// Brings numbers and places of all groups and lines up to date. They ask for it before they tell theirs.
    std::function<void()> OnLayout;
    /// Comes before an item is deleted or taken out: nothing may refer to it any longer.
    std::function<void(TDorvDrawItem3*)> OnDeleteItem;
    /// The item must be painted again.
    std::function<void(TDorvDrawItem3*)> OnRedraw;
    std::function<void(TDorvDrawItem3*)> OnItemVisibleChange;
    std::function<void(TDorvDrawItem3*)> OnItemSelect;
    std::function<void(TDorvBaseLine3*, int height)> OnChangeHeight;
    std::function<void(TDorvLineGroup3*, bool expand)> OnExpandCollapse;
    /// Scrolls the item into view.
    std::function<void(TDorvBaseLine3*)> OnMakeVisible;
    /// Snaps the edges of a selection; see the container's CheckAlign.
    std::function<void(double& start, double& end, int snapClass, int type, bool startFirst, TDorvSelection3*)>
        OnCheckAlign;

    /// The selection that is being moved.
    double MoveStart = -1, MoveEnd = -1;
    bool DrawMoveRectIfSelectChange = false;
    bool UseLBoundWhenMoveSelection = true, UseRBoundWhenMoveSelection = true;
    bool AlignToCursor = false;
    TDorvTLSuperposition Superposition = spNone;
    float TransparentCrossSelection = 0.5F;  // opacity of selections that overlap
    bool ReindexSelection = false;           // selections of a line are kept in the order of their starts

    int LineHeight = 60, GroupHeight = 20;  // of new ones
    int HeadWidth = 81;                     // of the column left of the scale
    int GroupHeadWidth = 20;
    int Paragraph = 5;  // indent of texts and of lines in groups
    bool EnvelopeBorderInPixel = false;
    int TopEnvelopeBorder = 100, BottomEnvelopeBorder = 0;
    TDorvTLLineHeadType HeadStyle = lhtNone;

    double ParamMinPos() const { return Parent->minPos(); }
    double ParamMaxPos() const { return Parent->maxPos(); }

    /// The container is deleted. What a handler keeps alive finds nothing behind the block any more.
    void detach();

    /// Forgets the pictures of items that are no longer in view. The container calls it when its view has changed.
    void dropHiddenPictures();
    /// Forgets all pictures: the skin or the scale of the screen has changed.
    void dropPictures();

private:
    friend class TDorvDrawItem3;
    QSet<TDorvDrawItem3*> withPicture_;
};

}  // namespace folioport::mediacontrols
