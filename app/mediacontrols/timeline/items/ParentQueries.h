#pragma once

#include <QColor>

#include "app/mediacontrols/timeline/items/TDorvMarkers3.h"

namespace folioport::mediacontrols {

struct TDorvTimelineSkinData;

enum TDorvTLIntParam3 {
    ipAreaMarkerCount = 0,
    ipAreaMarkerPos = 1,
    ipScaleMarkerLimit = 2,
    ipScaleValue = 3,
    ipPosToPixel = 4,
    ipLenToPixels = 5,
    ipPixelToPos = 6,
    ipPixelsToLen = 7,
    ipHeadChanged = 8,
    ipCommand = 11,
    ipScaleMarkerPos = 13,
    ipDrawBackground = 14,
    ipSnap = 15,
    ipScaleMarkerFullDraw = 16,
};

enum TDorvTLIntColorParam3 {
    icCursor = 0,
    icMoveCursor = 1,
    icFullLine = 3,
    icMarker = 4,
    icShade = 6,
    icMoveRect = 7,
};

/// What ruler, container and items ask of the timeline that holds them. The answers here are those without a timeline:
/// positions are pixels, colours those without a skin.
class ParentQueries {
public:
    virtual ~ParentQueries() = default;
    /// For whoever has no timeline.
    static ParentQueries& none();

    // The ruler. A position that isn't set is negative. Pixels count from the left edge of the ruler, which is that of
    // the track area.
    virtual bool hasScale() const { return false; }
    virtual bool isScaleVisible() const { return false; }
    virtual bool isScaleEnabled() const { return false; }
    virtual double minPos() const { return 0; }
    virtual double maxPos() const { return farthestPixel; }
    virtual double startView() const { return 0; }
    virtual double endView() const { return farthestPixel; }
    virtual double selectPos() const { return -1; }
    virtual double minCursorPos() const { return -1; }
    virtual double maxCursorPos() const { return -1; }
    /// Negative while nothing is played.
    virtual double moveCursorPos() const { return -1; }
    /// The length of dashes; 0 for lines without gaps.
    virtual int cursorStyle() const { return 1; }
    virtual const TDorvMarkers3* scaleMarkers() const { return nullptr; }

    virtual int posToPixel(double position) const;
    virtual int lenToPixels(double length) const { return ParentQueries::posToPixel(length); }
    virtual double pixelToPos(int x) const { return x; }
    virtual double pixelsToLen(int width) const { return width; }

    // The container.
    virtual int areaMarkerCount() const { return 0; }
    /// The pixel of a guide; −1 when it isn't shown.
    virtual int areaMarkerPos(int) const { return -1; }
    virtual void headChanged() {}
    virtual void beginLinesUpdate() {}
    virtual void endLinesUpdate() {}
    virtual void beginPlayback() {}
    virtual void showPlayback() {}
    virtual void endPlayback() {}
    /// Dashes and colours of the lines across the container.
    virtual void cursorLookChanged() {}
    virtual double snap(double position) { return position; }

    // The timeline's own settings.
    /// The distance in pixels within which edges snap; 0 for never.
    virtual int alignInterval() const { return 0; }
    virtual bool fullCursor() const { return false; }
    virtual bool fullSelBound() const { return false; }
    virtual const TDorvTimelineSkinData* timelineSkin() const { return nullptr; }

    // Made of the answers above.
    /// The marker of the ruler, when it exists and is visible.
    const TDorvMarker3* visibleScaleMarker(int index) const;
    QColor cursorColor() const;
    QColor moveCursorColor() const;
    QColor fullLineColor() const;
    /// Of a marker of the ruler; the shade for an index that doesn't exist.
    QColor markerColor(int index) const;
    QColor shadeColor() const;
    QColor moveRectColor() const;

    /// The same questions by number.
    double GetParentParameter(TDorvTLIntParam3 question, double value);
    /// Invalid for a number without a meaning.
    QColor GetParentColor(TDorvTLIntColorParam3 question, int index) const;

    /// Pixels beyond it, to either side, are cut to it, so that sums and differences of pixels have room.
    static constexpr int farthestPixel = 1 << 28;

private:
    double scaleValue(double value) const;
    double command(double value);
};

}  // namespace folioport::mediacontrols
