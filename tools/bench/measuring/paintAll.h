#pragma once

#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwUncompressedVideoFrame.h"

namespace folioport::tools {

/// Paints pages of the samples' size into one frame, as mutool uses its memory again. The last page stays in it.
Ref<IKwUncompressedVideoFrame> paintAll(const Ref<IKwDocumentRenderer>& pages, int dpi);

}  // namespace folioport::tools
