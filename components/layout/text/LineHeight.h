#pragma once

#include "components/layout/text/LinePlan.h"

namespace folioport::layout {

struct LineHeight {
    Length height = 0;
    Length baseLine = 0;
    Length overhang = 0;  // the part at its end that only spacing has added
};

/// `hasMark` for the line on which the paragraph ends.
LineHeight heightOf(const LinePlan& line, bool hasMark, const LineSpace& space);

}  // namespace folioport::layout
