#pragma once

namespace folioport::mediacontrols {

/// Times from the start of a selection, and pixels of its visible part, without rounding.
struct EnvelopeScale {
    double origin, pixelsPerUnit;

    double toPixel(double time) const { return origin + time * pixelsPerUnit; }
    double toTime(double x) const { return pixelsPerUnit > 0 ? (x - origin) / pixelsPerUnit : 0; }
};

}  // namespace folioport::mediacontrols
