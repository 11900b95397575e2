#pragma once

#include <cstdint>
#include <string>

#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwPrintDevice.h"

namespace folioport::dispatch {

/// The settings of IKwOfficeFile::PrintPage(). Text that isn't XML sets nothing.
struct PrintSettings {
    explicit PrintSettings(const std::string& xml);

    static constexpr std::int32_t stretched = 1;
    static constexpr std::int32_t trueSize = 2;

    std::int32_t width = -1;  // of the area to print on, in the device's pixels
    std::int32_t height = -1;
    std::int32_t mode = -1;
    bool zooms = false;
    bool rotates = false;
    bool usesPrintableArea = false;
    std::string watermarks;  // markup
};

/// Where a page lies on a printer's sheet, in the device's pixels: it fills the box, turned about its centre.
struct PagePlace {
    double x;
    double y;
    double width;
    double height;
    double angle;  // in radians
};

PagePlace placeOnSheet(const PageSize& page, const PrintSettings& settings, const IKwPrintDevice& device);

}  // namespace folioport::dispatch
