#pragma once

#include "components/pdfreader/filters/jbig2/bitmaps/JBIG2Bitmap.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// A bitmap that is coded as a fax of Group 4. The data then stand behind it, and behind its end mark if it has one.
JBIG2Bitmap decodeMmrBitmap(Stream& data, std::int64_t width, std::int64_t height, JBIG2Budget& budget);

}  // namespace folioport::pdfreader
