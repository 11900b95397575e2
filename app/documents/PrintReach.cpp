/*
 * Tells whether a page leaves ink where a printer can't put it. The constructor turns the
 * printer's sheet and printable area into coarse pixels of 72 dpi, the resolution this device
 * reports for itself. PutPicture then searches each picture it gets for ink outside that area and
 * remembers a find in `isExceeded_`. Nothing here resets that mark, so an object answers for what
 * was printed on it since its construction.
 */
#include "app/documents/PrintReach.h"

#include <QImage>
#include <QRegion>
#include <algorithm>

namespace folioport::window {

namespace {

constexpr double millimetresPerInch = 25.4;
constexpr int tolerance = 3;    // in pixels, about a millimetre
constexpr int palestInk = 224;  // of 255: what is lighter may be the paper of a scan

// `part` has to lie within the page, as the rows are read without a check. A grey of 223 is ink,
// 224 is not.
bool hasInk(const QImage& page, const QRect& part) {
    for (int y = part.top(); y <= part.bottom(); ++y) {
        const auto* row = reinterpret_cast<const QRgb*>(page.constScanLine(y));
        const auto isInk = [](QRgb pixel) { return qGray(pixel) < palestInk; };
        if (std::any_of(row + part.left(), row + part.right() + 1, isInk)) return true;
    }
    return false;
}

}  // namespace

PrintReach::PrintReach(const IKwPrintDevice& printer, QSizeF page) {
    const double scaleX = 1.0 * dpi / printer.DpiX(), scaleY = 1.0 * dpi / printer.DpiY();
    const auto pixels = [](double millimetres) { return millimetres * dpi / millimetresPerInch; };
    sheet_ = QSizeF(std::max(printer.SheetWidth() * scaleX, pixels(page.width())),
                    std::max(printer.SheetHeight() * scaleY, pixels(page.height())))
                 .toSize();
    // At 600 dpi an offset of 100 becomes 100 * 72 / 600 = 12, and the tolerance moves that edge
    // out to 9.
    reached_ = QRectF(printer.OffsetX() * scaleX, printer.OffsetY() * scaleY, printer.PrintableWidth() * scaleX,
                      printer.PrintableHeight() * scaleY)
                   .toRect()
                   .adjusted(-tolerance, -tolerance, tolerance, tolerance);
}

HRESULT PrintReach::PutPicture(const Ref<IKwUncompressedVideoFrame>& frame, std::int32_t x, std::int32_t y,
                               std::int32_t, std::int32_t) {
    const QImage page(frame->Buffer().data(), frame->Width(), frame->Height(), frame->Stride(0), QImage::Format_RGB32);
    // The reach is moved into the picture's own coordinates, so what remains are the parts of the
    // picture beyond it, all inside the picture.
    for (const QRect& part : QRegion(page.rect()) - QRegion(reached_.translated(-x, -y)))
        isExceeded_ = isExceeded_ || hasInk(page, part);
    return S_OK;
}

}  // namespace folioport::window
