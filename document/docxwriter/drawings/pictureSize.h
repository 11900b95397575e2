#pragma once

#include <cstdint>

#include "document/model/drawings/RtfPicture.h"

namespace folioport::document {

struct PictureSize {
    std::int64_t width = 0;  // twips; 0 when nothing tells it
    std::int64_t height = 0;
};

/// The size of the whole picture: as the document wants it, else of its own.
PictureSize fullSize(const RtfPicture& picture);
/// What shows of it: without the crops, then scaled.
PictureSize shownSize(const RtfPicture& picture);

}  // namespace folioport::document
