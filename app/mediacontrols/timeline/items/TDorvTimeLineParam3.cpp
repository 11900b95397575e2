#include "app/mediacontrols/timeline/items/TDorvTimeLineParam3.h"

#include "app/mediacontrols/timeline/items/TDorvBaseLine3.h"

namespace folioport::mediacontrols {

namespace {
const TimelineEvents noEvents;
}

TDorvTimeLineParam3::TDorvTimeLineParam3() : Events(&noEvents) {}

// Items that a handler keeps alive may outlive the block; without a picture they don't come back to it.
TDorvTimeLineParam3::~TDorvTimeLineParam3() { dropPictures(); }

void TDorvTimeLineParam3::detach() {
    Owner = Sender = nullptr;
    Events = &noEvents;
    Parent = &ParentQueries::none();
    SkinData = nullptr;
    OnLayout = nullptr;
    OnDeleteItem = OnRedraw = OnItemVisibleChange = OnItemSelect = nullptr;
    OnChangeHeight = nullptr;
    OnExpandCollapse = nullptr;
    OnMakeVisible = nullptr;
    OnCheckAlign = nullptr;
}

void TDorvTimeLineParam3::dropHiddenPictures() {
    for (TDorvDrawItem3* item : QSet(withPicture_))
        if (!item->IsVisible()) item->dropPicture();
}

void TDorvTimeLineParam3::dropPictures() {
    for (TDorvDrawItem3* item : QSet(withPicture_)) item->dropPicture();
}

}  // namespace folioport::mediacontrols
