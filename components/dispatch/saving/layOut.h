#pragma once

#include <stop_token>
#include <string>

#include "interfaces/IKwOfficeViewer.h"

namespace folioport::dispatch {

/// A pivot folder as drawing XML. Throws Failure.
std::string drawingXmlOf(const std::filesystem::path& pivotFolder);

/// Has the page holder lay out drawing XML into recorded pages, or without any a pivot folder, and waits for it.
/// `listener` hears of the layout on this thread. Throws Failure or Cancelled, also what the listener throws.
void layOut(const std::string& drawingXml, const std::filesystem::path& pivotFolder, IKwOfficeViewer& viewer,
            const Ref<IKwDocumentRenderer>& pages, ViewerListener& listener, const std::stop_token& stop);

}  // namespace folioport::dispatch
