#pragma once

#include <QRect>

#include "interfaces/IKwPrintDevice.h"

namespace folioport::window {

/// Prints nothing, but sees whether a page has something where a printer can't reach, or beyond its sheet. Its own
/// sheet is all printable, coarse, and large enough for the page.
class PrintReach : public IKwPrintDevice {
public:
    /// The page is measured in millimetres.
    PrintReach(const IKwPrintDevice& printer, QSizeF page);

    /// After a page was printed on this in true size.
    bool isExceeded() const { return isExceeded_; }

    std::int32_t DpiX() const override { return dpi; }
    std::int32_t DpiY() const override { return dpi; }
    std::int32_t SheetWidth() const override { return sheet_.width(); }
    std::int32_t SheetHeight() const override { return sheet_.height(); }
    std::int32_t PrintableWidth() const override { return sheet_.width(); }
    std::int32_t PrintableHeight() const override { return sheet_.height(); }
    std::int32_t OffsetX() const override { return 0; }
    std::int32_t OffsetY() const override { return 0; }
    HRESULT PutPicture(const Ref<IKwUncompressedVideoFrame>& frame, std::int32_t x, std::int32_t y, std::int32_t width,
                       std::int32_t height) override;

private:
    static constexpr int dpi = 72;

    QSize sheet_;
    QRect reached_;
    bool isExceeded_ = false;
};

}  // namespace folioport::window
