#pragma once

#include <stop_token>
#include <string>

#include "interfaces/IKwOfficeViewer.h"

namespace folioport::dispatch {

/// A pivot folder as layOut() takes it. Throws Failure or Cancelled.
std::string drawingXmlOf(const std::filesystem::path& pivotFolder, const std::stop_token& stop = {});

/// Has the page holder lay out drawing XML into recorded pages, and waits for it. `listener` hears of the layout on
/// this thread. Throws Failure or Cancelled, also what the listener throws.
void layOut(std::string drawingXml, IKwOfficeViewer& viewer, const Ref<IKwDocumentRenderer>& pages,
            ViewerListener& listener, const std::stop_token& stop);

}  // namespace folioport::dispatch
