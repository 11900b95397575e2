#pragma once

#include <optional>
#include <stop_token>

#include "components/pdfwriter/file/Inflater.h"
#include "components/pdfwriter/pictures/ImageData.h"
#include "graphics/drawing/Workload.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::pdfwriter {

struct MaskedImage {
    ImageData image;
    std::optional<ImageData> softMask;
};

/// A picture in the smallest form that loses nothing; a JPEG or PNG file keeps its data where viewers can take it.
/// Throws Failure for a file that can't be decoded, and Cancelled.
MaskedImage pictureImage(const Picture& picture, Inflater& inflater, const std::stop_token& stop = {},
                         const graphics::Workload& work = {});

}  // namespace folioport::pdfwriter
