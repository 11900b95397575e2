#pragma once

#include "components/layout/tree/Nodes.h"

namespace folioport::layout {

/// A picture, a shape, a text box or a group of them; with nothing in it, room that stays free.
struct Drawing {
    Length width = 0;
    Length height = 0;
    Sides<Length> effectExtent;  // the room that it takes beyond its size
};

}  // namespace folioport::layout
