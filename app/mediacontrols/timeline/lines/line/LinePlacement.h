#pragma once

#include <vector>

#include "app/mediacontrols/timeline/lines/line/TimeSpan.h"

namespace folioport::mediacontrols {

class TDorvLine3;
class TDorvSelection3;

/// Where selections may go on a line.
class LinePlacement {
public:
    explicit LinePlacement(TDorvLine3& line) : line_(line) {}

    enum Move { moveStart = 1, moveEnd = 2, moveWhole = 3 };
    /// Finds the place near the wanted one. For moveStart and moveEnd the first time is the moving edge, and only that
    /// gives way. Material from outside has no selection yet. False when there is no place.
    bool CorrectSuperPos(double& first, double& second, TDorvSelection3* selection, Move move, int snapClass,
                         bool startFirst) const;
    /// Shifts the place past one other selection when it must. False when the next one is in the way as well.
    bool ExistFreeSpace(double& start, double& end, const TDorvSelection3* selection) const;
    /// Puts an edge on a whole unit, as far as the neighbours, the bounds and the fades let it.
    double wholeEdge(double edge, const TDorvSelection3& selection, Move move) const;
    /// The least length of a selection that is trimmed.
    static double leastLength(const TDorvSelection3& selection);

    /// Where a selection of the line that is dragged to a pixel of the container is inserted: n for after the selection
    /// n − 1, −n for before it.
    int GetInsertSelectionIndex(int x, const TDorvSelection3* selection) const;
    /// Inserts it there, and closes the gap that it leaves. `start` and `end` are where the pointer has it.
    void SeparateContinualSelection(int place, TDorvSelection3* selection, double start, double end) const;

    /// Puts a selection at pixels of the container, inside two limits, and pushes aside what is in its way. False when
    /// there is no room.
    bool MoveSelection(int x1, int x2, bool noApply, bool pushRight, TDorvSelection3* selection, int minLeft,
                       int maxRight) const;

private:
    void keepInBounds(double& start, double& end) const;
    /// Those of the other selections.
    std::vector<TimeSpan> others(const TDorvSelection3* selection) const;

    TDorvLine3& line_;
};

}  // namespace folioport::mediacontrols
