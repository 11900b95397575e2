#pragma once

namespace folioport::document {}

namespace folioport::rtf {

// Nearly every line of this room speaks of the document model.
using namespace document;

}  // namespace folioport::rtf
