#pragma once

#include <cstdint>

#include "components/rtf/model/text/RtfPicture.h"

namespace folioport {

struct PictureSize {
    std::int64_t width = 0;  // twips; 0 when nothing tells it
    std::int64_t height = 0;
};

/// The size of the whole picture: as the document wants it, else of its own.
PictureSize fullSize(const RtfPicture& picture);
/// What shows of it: without the crops, then scaled.
PictureSize shownSize(const RtfPicture& picture);

}  // namespace folioport
