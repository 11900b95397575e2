#pragma once

namespace folioport::tools {

/// Prints the times of the PDF reader's Flate and JPEG decoders beside zlib and libjpeg, and the memory that a huge
/// stream takes. False when a measurement fails.
bool measureStreamFilters();

}  // namespace folioport::tools
