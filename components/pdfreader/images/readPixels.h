#pragma once

#include "components/pdfreader/images/ColorKey.h"
#include "components/pdfreader/images/ImageLayout.h"
#include "components/pdfreader/images/RowConverter.h"
#include "graphics/drawing/Workload.h"

// From the decoded stream of an image to a picture. These throw Cancelled on a stop, and a Failure when the page has
// cost too much.

namespace folioport::pdfreader {

/// Of a picture that would take more, every n-th row and column is read.
constexpr std::size_t mostPictureBytes = 256 << 20;

/// For an image of one bit a pixel; gives a `bilevel` picture.
Picture readBits(Stream& stream, const ImageLayout& layout, bool inverted, const std::stop_token& stop,
                 const graphics::Workload& work);

/// Gives the smallest format that loses nothing, and the mask of the key if there is one.
Picture readPixels(Stream& stream, const ImageLayout& layout, RowConverter& converter,
                   const std::optional<ColorKey>& key, const std::stop_token& stop, const graphics::Workload& work);

}  // namespace folioport::pdfreader
