#pragma once

#include <optional>
#include <stop_token>

#include "components/pdfwriter/file/Inflater.h"
#include "components/pdfwriter/pictures/ImageData.h"
#include "interfaces/drawing/Picture.h"

// PDF knows PNG's palette and the filters of its rows, so it can take the compressed data as it is.

namespace folioport::pdfwriter {

/// Nothing for a PNG file with transparency or interlacing, and for one whose data doesn't give its rows. Throws
/// Cancelled.
std::optional<ImageData> pngImage(std::string_view file, Inflater& inflater, const std::stop_token& stop);

/// Takes `bilevel`, `gray` and `rgb`; few colours get a palette. Throws Cancelled.
ImageData packedImage(const Picture& picture, const std::stop_token& stop);

}  // namespace folioport::pdfwriter
