#pragma once

#include <string>

#include "components/dispatch/Operation.h"
#include "interfaces/IKwDocumentRenderer.h"

namespace folioport::dispatch {

/// A pivot folder as layOut() takes it. Throws Failure.
std::string drawingXmlOf(const std::filesystem::path& pivotFolder);

/// Has the page holder lay out drawing XML into recorded pages, and waits for it. Throws Failure or Cancelled.
Ref<IKwDocumentRenderer> layOut(const std::string& drawingXml, Operation& operation);

}  // namespace folioport::dispatch
