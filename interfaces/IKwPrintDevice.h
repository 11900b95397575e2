#pragma once

#include <cstdint>

#include "interfaces/IKwUncompressedVideoFrame.h"

namespace folioport {

/// The sheet of a printer. Lengths are in the device's pixels, and places count from the top left corner of the
/// printable area.
class IKwPrintDevice : public virtual IUnknown {
public:
    virtual std::int32_t DpiX() const = 0;
    virtual std::int32_t DpiY() const = 0;
    virtual std::int32_t SheetWidth() const = 0;
    virtual std::int32_t SheetHeight() const = 0;
    virtual std::int32_t PrintableWidth() const = 0;
    virtual std::int32_t PrintableHeight() const = 0;
    /// From the sheet's corner to that of the printable area.
    virtual std::int32_t OffsetX() const = 0;
    virtual std::int32_t OffsetY() const = 0;

    /// Prints the frame, stretched over this rectangle.
    virtual HRESULT PutPicture(const Ref<IKwUncompressedVideoFrame>& frame, std::int32_t x, std::int32_t y,
                               std::int32_t width, std::int32_t height) = 0;
};

}  // namespace folioport
