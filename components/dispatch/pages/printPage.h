#pragma once

#include <cstdint>
#include <stop_token>

#include "components/dispatch/pages/PrintSettings.h"

namespace folioport::dispatch {

/// Prints a page with its watermarks on the device's present sheet. Throws Failure or Cancelled.
void printPage(IKwDocumentRenderer& pages, std::int32_t page, const PrintSettings& settings,
               const Ref<IKwPrintDevice>& device, const std::stop_token& stop);

/// Throws Failure (errorPrintableArea) when a page that is to be printed in true size is larger than the printable
/// area.
void requireFit(const IKwDocumentRenderer& pages, const PrintSettings& settings, const IKwPrintDevice& device);

}  // namespace folioport::dispatch
