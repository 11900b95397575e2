#pragma once

#include "components/layout/flow/placeFloat.h"

namespace folioport::layout {

/// A float with its content set, at its place: a FloatBox.
Box layOutFloat(const Float& source, const AnchorPlace& anchor, const Space& space, const Exclusions& others,
                const LayoutContext& context);

inline PlacedFloat placedOf(const Box& floatBox) {
    return {std::get<FloatBox>(floatBox.content).source, floatBox.rect};
}

}  // namespace folioport::layout
