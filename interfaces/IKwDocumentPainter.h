#pragma once

#include "interfaces/IKwRenderer.h"
#include "interfaces/IKwUncompressedVideoFrame.h"

namespace folioport {

/// Paints drawing commands into a picture or on a printer's sheet (class CKwDocumentPainter).
class IKwDocumentPainter : public virtual IKwRenderer {
public:
    /// The page fills this rectangle of the frame, in pixels. With `keepsAlpha` the whole frame is transparent at
    /// first, and its pixels get their alpha when the painter lets go of it.
    virtual HRESULT SetTarget(const Ref<IKwUncompressedVideoFrame>& frame, double left, double top, double width,
                              double height, bool keepsAlpha = false) = 0;
    /// The frame, when the upright page fills it whole and it is opaque; else empty. Whoever has pixels for the page
    /// can put them there instead of drawing them.
    virtual Ref<IKwUncompressedVideoFrame> WholeFrame() const = 0;
    /// The page fills a rectangle of the sheet, in the device's pixels, turned by `angle` (in radians). The area is the
    /// sheet's, in millimetres.
    virtual HRESULT SetPrintTarget(const Ref<IUnknown>& device, double areaWidth, double areaHeight, double x, double y,
                                   double width, double height, double angle) = 0;
    virtual HRESULT EndPrint(const Ref<IUnknown>& device) = 0;
};

}  // namespace folioport
