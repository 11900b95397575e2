#pragma once

#include <optional>
#include <string>
#include <vector>

#include "components/pdfreader/images/ImageLayout.h"

namespace folioport::pdfreader {

/// Hides the pixels of an image whose samples all lie within given bounds.
class ColorKey {
public:
    /// Nothing but for an array with a pair of numbers for each component.
    static std::optional<ColorKey> read(const PdfObject& mask, const ImageLayout& layout);

    /// Appends the row of a `bilevel` mask for a row of samples.
    void appendMaskRow(Bytes samples, std::string& mask) const;

private:
    struct Bounds {
        std::int32_t low;
        std::int32_t high;
    };

    bool hides(const std::uint8_t* pixel) const;

    std::vector<Bounds> bounds_;
};

}  // namespace folioport::pdfreader
