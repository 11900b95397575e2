/*
 * Forwards questions about a timeline to the ruler that is set, with the ruler's own numbers as
 * answers. Without a ruler, or once it has been destroyed, most answers come from ParentQueries,
 * while the visible and enabled tests give false and the markers are null. The ruler is looked up
 * afresh for each call, so no answer outlives it.
 */
#include "app/mediacontrols/timeline/ruler/ScaleQueries.h"

#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"

namespace folioport::mediacontrols {

void ScaleQueries::setScale(TDorvScaleSlider3* scale) { scale_ = scale; }

// The cast holds because setScale() takes nothing but this type. It needs the full class, which
// the header only declares.
TDorvScaleSlider3* ScaleQueries::scale() const { return static_cast<TDorvScaleSlider3*>(scale_.data()); }

// isHidden() tells whether the ruler itself was hidden, so one inside a container that is not
// shown yet still counts as visible.
bool ScaleQueries::isScaleVisible() const { return scale() && !scale()->isHidden(); }

bool ScaleQueries::isScaleEnabled() const { return scale() && scale()->isEnabled(); }

double ScaleQueries::minPos() const { return scale() ? scale()->MinPos() : ParentQueries::minPos(); }

double ScaleQueries::maxPos() const { return scale() ? scale()->MaxPos() : ParentQueries::maxPos(); }

double ScaleQueries::startView() const { return scale() ? scale()->StartView() : ParentQueries::startView(); }

double ScaleQueries::endView() const { return scale() ? scale()->EndView() : ParentQueries::endView(); }

double ScaleQueries::selectPos() const { return scale() ? scale()->SelectPos() : ParentQueries::selectPos(); }

double ScaleQueries::minCursorPos() const { return scale() ? scale()->MinCursorPos() : ParentQueries::minCursorPos(); }

double ScaleQueries::maxCursorPos() const { return scale() ? scale()->MaxCursorPos() : ParentQueries::maxCursorPos(); }

// The ruler's play position counts only in its move cursor mode; otherwise the default answer
// stands.
double ScaleQueries::moveCursorPos() const {
    return scale() && scale()->MoveCursorMode() ? scale()->MoveCursorPos() : ParentQueries::moveCursorPos();
}

int ScaleQueries::cursorStyle() const { return scale() ? scale()->CursorStyle() : ParentQueries::cursorStyle(); }

const TDorvMarkers3* ScaleQueries::scaleMarkers() const { return scale() ? &scale()->Markers() : nullptr; }

// Unclipped, so a position outside the view gives a pixel below 0 or beyond the width.
int ScaleQueries::posToPixel(double position) const {
    return scale() ? scale()->PosToPixel(position, false) : ParentQueries::posToPixel(position);
}

int ScaleQueries::lenToPixels(double length) const {
    return scale() ? scale()->dPosTodPixel(length) : ParentQueries::lenToPixels(length);
}

double ScaleQueries::pixelToPos(int x) const {
    return scale() ? scale()->PixelToPos(x, false) : ParentQueries::pixelToPos(x);
}

double ScaleQueries::pixelsToLen(int width) const {
    return scale() ? scale()->dPixelTodPos(width) : ParentQueries::pixelsToLen(width);
}

}  // namespace folioport::mediacontrols
