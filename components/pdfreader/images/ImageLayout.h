#pragma once

#include <memory>
#include <optional>

#include "components/pdfreader/colors/GrColorSpace.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// How the samples of an image lie in its stream.
struct ImageLayout {
    std::int32_t width = 0;
    std::int32_t height = 0;
    std::int32_t bits = 0;
    const GrColorSpace* space = nullptr;  // of a stencil, gray

    /// What the header of a JPEG or JPEG 2000 says holds over the dictionary. `space` is the dictionary's, or null.
    /// Nothing when the image can't be read.
    static std::optional<ImageLayout> read(const PdfObject& dictionary, const GrColorSpace* space,
                                           const std::optional<ImageParameters>& header);

    std::size_t rowSize() const { return (width * space->componentCount() * bits + 7) / 8; }
};

}  // namespace folioport::pdfreader
