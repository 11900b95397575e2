#pragma once

namespace folioport::mediacontrols {

class TDorvLine3;

/// Asks where material that is dragged over a timeline would land. Positions are −1 when there is no place.
struct TDorvDragDrop3 {
    int X = 0, Y = 0;  // the pointer
    double Duration = 0;
    /// The preferred line. Cleared when it has no place, or when it is the line under the pointer.
    TDorvLine3* Line = nullptr;
    double StartPos = -1, EndPos = -1;
    /// The line under the pointer, when it accepts the material.
    TDorvLine3* HitLine = nullptr;
    double HitStartPos = -1, HitEndPos = -1;
    int SnapClass = 0;
};

}  // namespace folioport::mediacontrols
