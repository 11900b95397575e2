#pragma once

namespace folioport::tools {

/// The PDF reader's fax and JBIG2 decoders beside those of mutool, on a page of text at 300 dpi.
bool measureBilevelPages();

}  // namespace folioport::tools
