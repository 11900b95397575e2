#pragma once

#include "app/mediacontrols/timeline/items/TDorvTimeLineParam3.h"
#include "app/mediacontrols/timeline/lines/container/TDorvDragDrop3.h"

namespace folioport::mediacontrols {

class TDorvLine3;
class TDorvLineContainer3;

/// Pulls positions to edges of selections, to markers and to the position of the ruler, and finds places for what is
/// dragged. The first candidate within the distance wins.
class Snapping {
public:
    explicit Snapping(TDorvLineContainer3& container) : container_(container) {}

    /// True when the position has snapped, or when nothing snaps at all.
    bool FindAlign(const TDorvSelection3* selection, double& position, bool alignEnd, int snapClass) const;
    /// Snaps the moving edge, which is `first`, or one edge of a whole selection, which keeps its length exactly.
    void CheckAlign(double& first, double& second, int snapClass, int move, bool startFirst,
                    const TDorvSelection3* selection) const;

    enum Place { refused = 0, place = 1, insertBetween = 2 };
    /// Finds the place of a selection, or of material from outside, on a line. `insertIndex` says between which
    /// selections it goes; see LinePlacement::GetInsertSelectionIndex.
    Place CorrectSuperPos(double& start, double& end, int snapClass, TDorvSelection3* selection, TDorvLine3* line,
                          bool movingLeft, int pointerX, int& insertIndex) const;
    void DragSelection(TDorvDragDrop3& drop) const;
    bool DragSelection(double& start, double& end, int snapClass, TDorvLine3* line) const;

private:
    double distance() const;
    bool FindAlignToSelection(const TDorvSelection3* selection, double& position, bool alignEnd, double distance,
                              int snapClass) const;
    bool FindAlignToMarker(double& position, double distance) const;
    bool FindAlignToCursor(double& position, double distance) const;

    TDorvLineContainer3& container_;
};

}  // namespace folioport::mediacontrols
