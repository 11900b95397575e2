#pragma once

#include "graphics/raster/PixelBox.h"
#include "interfaces/IKwPrintDevice.h"

namespace folioport::pages {

/// A white frame for the part of a page that lies on a printer's sheet, at the device's resolution but at most 300 dpi.
class PrintSheet {
public:
    /// The page fills the box, in the device's pixels, turned clockwise about its centre by `angle` (in radians).
    /// Throws Failure (E_INVALIDARG) when one of these is no number, or the device tells no resolution.
    PrintSheet(const IKwPrintDevice& device, const graphics::Box& box, double angle);

    const Ref<IKwUncompressedVideoFrame>& frame() const { return frame_; }
    /// From the unit square to the page in the frame.
    const graphics::Matrix& pagePlace() const { return pagePlace_; }
    /// Nothing is handed over of a page that misses the sheet. Throws Failure when the device refuses.
    void handTo(IKwPrintDevice& device) const;

private:
    graphics::PixelBox part_;  // in the device's pixels
    Ref<IKwUncompressedVideoFrame> frame_;
    graphics::Matrix pagePlace_;
};

}  // namespace folioport::pages
