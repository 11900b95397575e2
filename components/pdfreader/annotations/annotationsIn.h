#pragma once

#include <ranges>

#include "components/pdfreader/objects/PdfArray.h"

namespace folioport::pdfreader {

/// The elements of a page's "Annots" that count. One annotation may stand there millions of times.
inline auto annotationsIn(const PdfObject& array) {
    constexpr int mostAnnotations = 1 << 16;
    return array.asArray().elements() | std::views::take(mostAnnotations);
}

}  // namespace folioport::pdfreader
