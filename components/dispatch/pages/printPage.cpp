#include "components/dispatch/pages/printPage.h"

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "components/dispatch/pages/drawPage.h"
#include "graphics/drawing/geometry.h"
#include "interfaces/IKwDocumentPainter.h"
#include "interfaces/IKwEffectPainter.h"

namespace folioport::dispatch {

using graphics::millimetresPerInch;

namespace {

void requireResolution(const IKwPrintDevice& device) {
    if (device.DpiX() <= 0 || device.DpiY() <= 0) throw Failure(E_INVALIDARG, "the printer tells no resolution");
}

}  // namespace

void printPage(IKwDocumentRenderer& pages, std::int32_t page, const PrintSettings& settings,
               const Ref<IKwPrintDevice>& device, const std::stop_token& stop) {
    requireResolution(*device);
    const PageSize size = sizeOfPage(pages, page);
    const PagePlace place = placeOnSheet(size, settings, *device);
    const auto painter = common::createOrFail<IKwDocumentPainter>("CKwDocumentPainter");
    common::requireSuccess(painter->SetPrintTarget(device, device->SheetWidth() * millimetresPerInch / device->DpiX(),
                                                   device->SheetHeight() * millimetresPerInch / device->DpiY(), place.x,
                                                   place.y, place.width, place.height, place.angle),
                           *painter, "the page can't be placed on the sheet");
    painter->NewPage();
    common::requireSuccess(pages.DrawPage(page, *painter, place.width * millimetresPerInch / size.width,
                                          place.height * millimetresPerInch / size.height, stop),
                           pages, "the page can't be drawn");
    if (!settings.watermarks.empty()) {
        const auto watermarks = common::createOrFail<IKwEffectPainter>("CKwEffectPainter");
        common::requireSuccess(watermarks->SetWatermarks(settings.watermarks), *watermarks,
                               "the watermarks can't be drawn");
        common::requireSuccess(watermarks->DrawWatermarks(*painter), *watermarks, "the watermarks can't be drawn");
    }
    common::requireSuccess(painter->EndPrint(device), *painter, "the page can't be printed");
}

void requireFit(const IKwDocumentRenderer& pages, const PrintSettings& settings, const IKwPrintDevice& device) {
    constexpr double tolerance = 1;  // in millimetres
    if (settings.mode != PrintSettings::trueSize) return;
    requireResolution(device);
    const double width = device.PrintableWidth() * millimetresPerInch / device.DpiX() + tolerance;
    const double height = device.PrintableHeight() * millimetresPerInch / device.DpiY() + tolerance;
    for (std::int32_t page = 0; page < pages.PagesCount(); ++page) {
        const PageSize size = sizeOfPage(pages, page);
        if (size.width > width || size.height > height) {
            throw Failure(errorPrintableArea,
                          "page " + std::to_string(page + 1) + " is larger than the printable area");
        }
    }
}

}  // namespace folioport::dispatch
