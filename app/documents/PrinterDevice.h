#pragma once

#include <QPainter>
#include <QPrinter>

#include "interfaces/IKwPrintDevice.h"

namespace folioport::window {

/// The sheets of a printer of Qt's. Only one thread may use it at a time.
class PrinterDevice : public IKwPrintDevice {
public:
    explicit PrinterDevice(QPrinter& printer) : printer_(printer) {}

    /// Lays the next sheet as a page of this size lies, upright or across.
    void turnFor(QSizeF page);
    /// Begins the job; false when the printer or its file can't take it.
    bool begin() { return painter_.begin(&printer_); }
    bool newPage() { return printer_.newPage(); }
    bool end() { return painter_.end(); }

    std::int32_t DpiX() const override { return printer_.logicalDpiX(); }
    std::int32_t DpiY() const override { return printer_.logicalDpiY(); }
    std::int32_t SheetWidth() const override { return sheet().width(); }
    std::int32_t SheetHeight() const override { return sheet().height(); }
    std::int32_t PrintableWidth() const override { return printable().width(); }
    std::int32_t PrintableHeight() const override { return printable().height(); }
    std::int32_t OffsetX() const override { return printable().x(); }
    std::int32_t OffsetY() const override { return printable().y(); }

    HRESULT PutPicture(const Ref<IKwUncompressedVideoFrame>& frame, std::int32_t x, std::int32_t y, std::int32_t width,
                       std::int32_t height) override;

private:
    QRect sheet() const { return printer_.pageLayout().fullRectPixels(printer_.resolution()); }
    QRect printable() const { return printer_.pageLayout().paintRectPixels(printer_.resolution()); }

    QPrinter& printer_;
    QPainter painter_;
};

}  // namespace folioport::window
