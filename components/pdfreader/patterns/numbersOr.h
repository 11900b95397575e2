#pragma once

#include "components/pdfreader/objects/PdfObject.h"
#include "graphics/drawing/geometry.h"

namespace folioport::pdfreader {

/// The numbers of an array of just this length; for what is missing or no number, the default.
template <std::size_t count>
std::array<double, count> numbersOr(const PdfObject& array, std::array<double, count> defaults) {
    if (array.arrayLength() != count) return defaults;
    for (std::size_t i = 0; i < count; ++i) defaults[i] = array.arrayElement(i).asNumber(defaults[i]);
    return defaults;
}

inline graphics::Matrix matrixOrIdentity(const PdfObject& array) {
    return graphics::Matrix::from(numbersOr<6>(array, {1, 0, 0, 1, 0, 0}));
}

inline graphics::Box boxOrUnitSquare(const PdfObject& array) {
    const auto [x0, y0, x1, y1] = numbersOr<4>(array, {0, 0, 1, 1});
    return graphics::Box::between({x0, y0}, {x1, y1});
}

}  // namespace folioport::pdfreader
