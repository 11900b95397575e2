#pragma once

#include <algorithm>
#include <cstdlib>

#include "components/html/css/values.h"
#include "document/model/tables/RtfColorTable.h"

namespace folioport::html {

/// The largest difference between two colours in red, green or blue, up to 255.
inline int contrast(Color one, Color other) {
    const document::RtfColor a(one), b(other);
    return std::max({std::abs(a.Red - b.Red), std::abs(a.Green - b.Green), std::abs(a.Blue - b.Blue)});
}

}  // namespace folioport::html
