/*
 * Works out where a dragged edge, selection or piece of outside material ends up on the time axis.
 * CheckAlign turns a move into one or two edge searches by FindAlign, which asks selection edges
 * first, then markers, then the cursor. CorrectSuperPos leaves overlaps to LinePlacement, and both
 * DragSelection methods build on it. Settings are read from the container on each call, and
 * results go out through reference parameters.
 */
#include "app/mediacontrols/timeline/lines/container/Snapping.h"

#include <cmath>

#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/lines/container/HitTests.h"
#include "app/mediacontrols/timeline/lines/container/TDorvLineContainer3.h"
#include "app/mediacontrols/timeline/lines/line/LinePlacement.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"

namespace folioport::mediacontrols {

namespace {

// A candidate exactly at the distance doesn't count, and a miss leaves the position as it was.
// With a distance of 5, position 103 goes to candidate 100, while 105 stays.
bool snapTo(double candidate, double& position, double distance) {
    if (std::abs(position - candidate) >= distance) return false;
    position = candidate;
    return true;
}

}  // namespace

// The result is cut to a whole number, so an interval worth 0.8 becomes 0, which the callers treat
// as snapping switched off.
double Snapping::distance() const {
    const ParentQueries& parent = *container_.Param().Parent;
    return std::trunc(parent.pixelsToLen(parent.alignInterval()));
}

// A negative class or a reach below 1 returns true with the position untouched, so a caller that
// acts on the result must test for that first, as CheckAlign does. A held Alt key returns false
// instead.
bool Snapping::FindAlign(const TDorvSelection3* selection, double& position, bool alignEnd, int snapClass) const {
    const double reach = distance();
    if (snapClass < 0 || reach < 1) return true;
    if (container_.isAltDown()) return false;
    return FindAlignToSelection(selection, position, alignEnd, reach, snapClass) ||
           FindAlignToMarker(position, reach) || FindAlignToCursor(position, reach);
}

bool Snapping::FindAlignToSelection(const TDorvSelection3* selection, double& position, bool alignEnd, double distance,
                                    int snapClass) const {
    for (const auto& item : container_.Param().Items) {
        const TDorvLine3* line = asLine(item.get());
        if (!line) continue;
        int index = -1;
        for (const TimeSpan& span : line->times()) {
            ++index;
            // Works on a copy, because a hit may still be turned down below for being the
            // selection itself or for its snap class. The opposite edge is tried first: a moving
            // end prefers the start of a neighbour.
            double snapped = position;
            const bool hits = alignEnd ? snapTo(span.start, snapped, distance) || snapTo(span.end, snapped, distance)
                                       : snapTo(span.end, snapped, distance) || snapTo(span.start, snapped, distance);
            if (!hits) continue;
            const TDorvSelection3* candidate = line->GetSelection(index);
            if (candidate == selection) continue;
            const int accepted = candidate->AcceptSnapClass;
            if (accepted != 0 && accepted != snapClass) continue;
            position = snapped;
            return true;
        }
    }
    return false;
}

bool Snapping::FindAlignToMarker(double& position, double distance) const {
    const ParentQueries& parent = *container_.Param().Parent;
    const int count = parent.scaleMarkers() ? parent.scaleMarkers()->Count() : 0;
    for (int i = 0; i < count; ++i) {
        const TDorvMarker3* marker = parent.visibleScaleMarker(i);
        if (marker && marker->Value() >= 0 && snapTo(marker->Value(), position, distance)) return true;
    }
    return false;
}

bool Snapping::FindAlignToCursor(double& position, double distance) const {
    const double cursor = container_.Param().Parent->selectPos();
    return container_.Param().AlignToCursor && cursor >= 0 && snapTo(cursor, position, distance);
}

void Snapping::CheckAlign(double& first, double& second, int snapClass, int move, bool startFirst,
                          const TDorvSelection3* selection) const {
    if (snapClass < 0 || distance() < 1) return;
    if (move != LinePlacement::moveWhole) {
        FindAlign(selection, first, move == LinePlacement::moveEnd, snapClass);
        return;
    }
    // The length is taken before an edge moves, and the other edge is rebuilt from it: 98 to 148
    // with the start drawn to 100 becomes 100 to 150.
    const double length = second - first;
    const auto snapStart = [&] {
        if (!FindAlign(selection, first, false, snapClass)) return false;
        second = first + length;
        return true;
    };
    const auto snapEnd = [&] {
        if (!FindAlign(selection, second, true, snapClass)) return false;
        first = second - length;
        return true;
    };
    // The second edge is tried only when the first found nothing; otherwise it could undo the
    // first snap.
    if (startFirst)
        snapStart() || snapEnd();
    else
        snapEnd() || snapStart();
}

Snapping::Place Snapping::CorrectSuperPos(double& start, double& end, int snapClass, TDorvSelection3* selection,
                                          TDorvLine3* line, bool movingLeft, int pointerX, int& insertIndex) const {
    if (!line) return refused;
    if (selection && selection->OwnerItem == line && container_.Param().Superposition == spInsertAndMove) {
        insertIndex = LinePlacement(*line).GetInsertSelectionIndex(pointerX, selection);
        return insertIndex == selection->Index() + 1 ? refused : insertBetween;
    }
    // A known selection brings its own snap class, so the argument counts only for material from
    // outside.
    if (selection) snapClass = selection->MoveSnapClass;
    return LinePlacement(*line).CorrectSuperPos(start, end, selection, LinePlacement::moveWhole, snapClass, movingLeft)
               ? place
               : refused;
}

bool Snapping::DragSelection(double& start, double& end, int snapClass, TDorvLine3* line) const {
    if (!std::isfinite(start) || !std::isfinite(end)) return false;
    int insertIndex = 0;
    return CorrectSuperPos(start, end, snapClass, nullptr, line, true, 0, insertIndex) != refused;
}

void Snapping::DragSelection(TDorvDragDrop3& drop) const {
    const double pointer = container_.Param().Parent->pixelToPos(drop.X - container_.Param().HeadWidth);
    const auto placeOn = [&](TDorvLine3* line, double& start, double& end) {
        // The span is centred on the pointer: at 50 with a duration of 20 it runs from 40 to 60.
        // Without a line it stands unchecked.
        start = pointer - drop.Duration / 2;
        end = start + drop.Duration;
        if (!line || DragSelection(start, end, drop.SnapClass, line)) return true;
        start = end = -1;
        return false;
    };

    TDorvLineContainer3::Hit hit{};
    TDorvBaseLine3* item = HitTests(container_).itemAt({drop.X, drop.Y}, hit);
    const bool isOverTrack = hit == TDorvLineContainer3::onTrack && item->Enabled();
    TDorvLine3* line = isOverTrack ? asLine(item) : nullptr;
    const bool fits = placeOn(line, drop.HitStartPos, drop.HitEndPos);
    if (line) drop.HitLine = fits ? line : nullptr;

    // The preferred line is tried only when it differs from the accepted line under the pointer.
    // Otherwise it is cleared together with its positions.
    if (drop.Line && drop.Line != drop.HitLine && placeOn(drop.Line, drop.StartPos, drop.EndPos)) return;
    drop.Line = nullptr;
    drop.StartPos = drop.EndPos = -1;
}

}  // namespace folioport::mediacontrols
