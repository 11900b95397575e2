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

/// Where a float of that size lies. One that is among the others stays where it is.
Rect placeFloat(const Float& source, Length width, Length height, const AnchorPlace& anchor, const Space& space,
                const Exclusions& others);

}  // namespace folioport::layout
