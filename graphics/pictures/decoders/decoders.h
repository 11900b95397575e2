#pragma once

#include <optional>
#include <string_view>

#include "graphics/pictures/decoders/FrameBuilder.h"

namespace folioport::graphics {

/// Each gives the rows of one picture to the builder, or throws Failure.
void decodeBmp(std::string_view bytes, FrameBuilder& frame);
void decodeJpeg(std::string_view bytes, FrameBuilder& frame);
void decodePng(std::string_view bytes, FrameBuilder& frame);

/// The rows as the library gives them, in `gray` or `rgb`; nothing for inks, and for a size that it can't make.
std::optional<Picture> decodePlainJpeg(std::string_view bytes, WantedSize wanted, const std::stop_token& stop);

}  // namespace folioport::graphics
