#pragma once

#include <optional>
#include <stop_token>

#include "components/pdfreader/images/ImageLayout.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::pdfreader {

/// An image with its data as they are, for the PDF writer. Nothing where they are damaged, where another form is
/// smaller, or where a new file couldn't say what they mean.
std::optional<Picture> codedPicture(const PdfObject& image, const ImageLayout& layout, const std::stop_token& stop,
                                    const graphics::Workload& work);

}  // namespace folioport::pdfreader
