#pragma once

#include <memory>

#include "components/pdfreader/objects/PdfDict.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// Wraps the bytes in the decoders that the dictionary of a stream or of an inline image names. The dictionary must
/// outlive the chain. An unknown filter gives a stream that is empty and has failed.
std::unique_ptr<Stream> applyFilters(std::unique_ptr<Stream> encoded, const PdfDict& dictionary);

/// Of the last filter that the dictionary names; null without one.
const PdfObject& lastFilterParameters(const PdfDict& dictionary);

}  // namespace folioport::pdfreader
