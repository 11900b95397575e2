#pragma once

#include <QPainter>
#include <QRect>

#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"
#include "app/mediacontrols/timeline/skin/TDorvScaleSliderSkinData3.h"

namespace folioport::mediacontrols {

/// Draws a ruler: all of it that touches `part`.
class ScalePainter {
public:
    /// Without a skin the colours are those of the system.
    ScalePainter(const TDorvScaleSlider3& ruler, controls::Skin* skin, QPainter& painter, const QRect& part);

    void DrawControl();
    /// The ground, which is all that is seen of an empty ruler.
    void DrawScale();

private:
    void drawGuides();
    void drawAreas();
    void drawArea(int begin, int end, const QRect& skinRect, const QRect& client, const QColor& color);
    void drawCriticalPos();
    void DrawCaptions();
    void DrawMarker();
    void ShowMoveCursor();
    void drawThumb();
    void drawCursor(int x, const QRect& skinRect, const QRect& smallSkinRect, int smallY, int point);
    void drawCentred(int x, int y, const QRect& skinRect);
    void DrawTriangle(int x, const QColor& color);
    bool isInPart(int x, int halfWidth) const;

    const TDorvScaleSlider3& ruler_;
    QPainter& painter_;
    const QRect part_, rect_;
    controls::Skin* skin_;
    const TDorvScaleSliderSkinData3* entry_;  // null without a skin
};

}  // namespace folioport::mediacontrols
