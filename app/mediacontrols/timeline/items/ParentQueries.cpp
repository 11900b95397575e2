/*
 * Answers questions about a timeline, by name or by number. The numbered entry points turn a
 * question and one double into calls of the virtual getters, so a derived timeline overrides only
 * those and both ways agree. Colours come from the skin when there is one, else from fixed colours
 * or the application's palette. Positions become pixels through a clamped conversion, which keeps
 * large values within the range of int.
 */
#include "app/mediacontrols/timeline/items/ParentQueries.h"

#include <QGuiApplication>
#include <QPalette>
#include <algorithm>
#include <cmath>

#include "app/mediacontrols/timeline/items/plainColors.h"
#include "app/mediacontrols/timeline/skin/TDorvTimelineSkinData.h"
#include "app/util/drawing.h"

namespace folioport::mediacontrols {

namespace {
// Cuts toward zero, so 2.9 becomes 2 and -0.5 becomes 0. The clamp comes first because converting
// a double that doesn't fit into an int is undefined. NaN would pass the clamp, so callers must
// hand in finite values; GetParentParameter sees to that.
int wholeNumber(double value) {
    return static_cast<int>(std::clamp<double>(value, -ParentQueries::farthestPixel, ParentQueries::farthestPixel));
}

}  // namespace

ParentQueries& ParentQueries::none() {
    // The base class has no data of its own, so one object can serve everyone who has no timeline.
    static ParentQueries queries;
    return queries;
}

int ParentQueries::posToPixel(double position) const {
    // Clamping leaves NaN as it is, and lround has no defined result for it.
    if (std::isnan(position)) return 0;
    // Halves round away from zero: 2.5 gives 3 and -2.5 gives -3. A position of 1e12 ends at
    // farthestPixel.
    return static_cast<int>(std::lround(std::clamp<double>(position, -farthestPixel, farthestPixel)));
}

const TDorvMarker3* ParentQueries::visibleScaleMarker(int index) const {
    const TDorvMarkers3* markers = scaleMarkers();
    const TDorvMarker3* marker = markers ? markers->GetMarker(index) : nullptr;
    return marker && marker->Visible() ? marker : nullptr;
}

QColor ParentQueries::cursorColor() const { return timelineSkin() ? timelineSkin()->CursorColor : plainGreen; }

QColor ParentQueries::moveCursorColor() const { return timelineSkin() ? timelineSkin()->MoveCursorColor : plainGreen; }

QColor ParentQueries::fullLineColor() const { return timelineSkin() ? timelineSkin()->FullLineColor : plainGreen; }

QColor ParentQueries::markerColor(int index) const {
    const TDorvMarkers3* markers = scaleMarkers();
    const TDorvMarker3* marker = markers ? markers->GetMarker(index) : nullptr;
    if (!marker) return shadeColor();
    const TDorvTimelineSkinData* skin = timelineSkin();
    // The active marker is tested before the fixed one, so a marker that is both gets the active
    // colour. A marker was found, so the list can't be null here.
    if (index == markers->ActivedMarker()) return skin ? skin->ActivedMarkerColor : plainRed;
    if (marker->Fixed) return skin ? skin->FixedMarkerColor : plainBlue;
    return skin ? skin->MarkerColor : plainGreen;
}

QColor ParentQueries::shadeColor() const {
    if (timelineSkin()) return timelineSkin()->ShadeColor;
    return util::ColorChannelsChange(QGuiApplication::palette().color(QPalette::Button), -25);
}

QColor ParentQueries::moveRectColor() const {
    return timelineSkin() ? timelineSkin()->MoveRectColor : QGuiApplication::palette().color(QPalette::Dark);
}

double ParentQueries::GetParentParameter(TDorvTLIntParam3 question, double value) {
    // Without a ruler the value comes back unchanged whatever the question, even for counts and
    // commands, which then do nothing.
    if (!hasScale() || !std::isfinite(value)) return value;
    const int number = wholeNumber(value);
    switch (question) {
        case ipAreaMarkerCount: return areaMarkerCount();
        case ipAreaMarkerPos: return areaMarkerPos(number);
        case ipScaleMarkerLimit: return 10 + (scaleMarkers() ? scaleMarkers()->Count() : 0);
        case ipScaleValue: return scaleValue(value);
        case ipPosToPixel: return posToPixel(value);
        case ipLenToPixels: return lenToPixels(value);
        case ipPixelToPos: return pixelToPos(number);
        case ipPixelsToLen: return pixelsToLen(number);
        // The notification has no answer, so -1 is returned after it was delivered.
        case ipHeadChanged: headChanged(); return -1;
        case ipCommand: return command(value);
        case ipScaleMarkerPos: {
            const TDorvMarker3* marker = visibleScaleMarker(number);
            return marker ? marker->Value() : -1;
        }
        case ipDrawBackground: return timelineSkin() != nullptr;  // the ground is the skin's then
        case ipSnap: return snap(value);
        case ipScaleMarkerFullDraw: {
            const TDorvMarker3* marker = scaleMarkers() ? scaleMarkers()->GetMarker(number) : nullptr;
            return marker && marker->FullDraw();
        }
    }
    return -1;
}

double ParentQueries::scaleValue(double value) const {
    // The negative numbers from -5 to -1 are questions only when they match exactly. Other
    // negative values are positions: with the default conversion -1.5 becomes pixel -2 and -7.4
    // becomes pixel -7.
    if (value == -5) return isScaleVisible();
    if (value == -4) return isScaleEnabled();
    if (value == -3) return posToPixel(startView());
    if (value == -2) return posToPixel(endView());
    if (value == -1) return cursorStyle();
    if (value < 0) return posToPixel(value);
    // From 0 on the fraction is dropped, so 2.7 asks question 2.
    switch (const int number = wholeNumber(value)) {
        case 0: return startView();
        case 1: return endView();
        case 2: return posToPixel(minPos());
        case 3: return posToPixel(maxPos());
        case 4: return minPos();
        case 5: return maxPos();
        case 6: return posToPixel(selectPos());
        case 7: return moveCursorPos();
        case 8: return selectPos();
        case 9: return minCursorPos();
        case 10: return maxCursorPos();
        default:
            const TDorvMarker3* marker = visibleScaleMarker(number - 10);
            return marker ? posToPixel(marker->Value()) : -1;
    }
}

double ParentQueries::command(double value) {
    // The number is cut to a whole one only to choose the case. The default hands on the full
    // value, so 12.75 is snapped as 12.75, not as 12.
    switch (wholeNumber(value)) {
        case 0: beginLinesUpdate(); return 0;
        case 1: endLinesUpdate(); return 0;
        case 2: beginPlayback(); return 0;
        case 3: endPlayback(); return 0;
        case 4: return 0;
        case 5:
            cursorLookChanged();
            showPlayback();
            return 0;
        case 6: showPlayback(); return 0;
        case 7: return alignInterval();
        case 8: return fullCursor();
        case 10: return fullSelBound();
        default: return snap(value);
    }
}

QColor ParentQueries::GetParentColor(TDorvTLIntColorParam3 question, int index) const {
    switch (question) {
        case icCursor: return cursorColor();
        case icMoveCursor: return moveCursorColor();
        case icFullLine: return fullLineColor();
        case icMarker: return markerColor(index);
        case icShade: return shadeColor();
        case icMoveRect: return moveRectColor();
    }
    return {};
}

}  // namespace folioport::mediacontrols
