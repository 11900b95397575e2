/*
 * Lets pages be painted on a QPrinter through one QPainter, which is active from begin() to end().
 * turnFor belongs before begin() or newPage(), since the orientation holds for the sheet that
 * comes next.
 */
#include "app/documents/PrinterDevice.h"

namespace folioport::window {

void PrinterDevice::turnFor(QSizeF page) {
    // A page of 210 by 297 on a sheet of 297 by 210 gives a negative product, so the sheet is
    // turned. A square page gives 0 and leaves it.
    if ((page.width() - page.height()) * (SheetWidth() - SheetHeight()) >= 0) return;
    const bool isPortrait = printer_.pageLayout().orientation() == QPageLayout::Portrait;
    printer_.setPageOrientation(isPortrait ? QPageLayout::Landscape : QPageLayout::Portrait);
}

HRESULT PrinterDevice::PutPicture(const Ref<IKwUncompressedVideoFrame>& frame, std::int32_t x, std::int32_t y,
                                  std::int32_t width, std::int32_t height) {
    if (!painter_.isActive() || !frame) return errorUnexpected;
    const QImage picture(frame->Buffer().data(), frame->Width(), frame->Height(), frame->Stride(0),
                         QImage::Format_RGB32);
    painter_.drawImage(QRect(x, y, width, height), picture);
    return S_OK;
}

}  // namespace folioport::window
