#pragma once

#include "components/layout/flow/Space.h"

namespace folioport::layout {

/// Where a float's anchor stands in its space.
struct AnchorPlace {
    Length paragraphTop = 0;
    Rect character;  // without width, as high as its line
};

/// The size that a percentage refers to.
Length referenceWidth(Position::From from, const Float& source, const Space& space);
Length referenceHeight(Position::From from, const Float& source, const Space& space);

/// A float with its content set, at its place: a FloatBox.
Box layOutFloat(const Float& source, const AnchorPlace& anchor, const Space& space, const Exclusions& others,
                const LayoutContext& context);

inline PlacedFloat placedOf(const Box& floatBox) {
    return {std::get<FloatBox>(floatBox.content).source, floatBox.rect};
}

}  // namespace folioport::layout
