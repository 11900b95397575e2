#pragma once

#include <cstdint>
#include <string_view>

#include "document/model/properties/RtfBorder.h"
#include "document/model/properties/RtfShading.h"

namespace folioport::document {

/// A border as attributes of WordprocessingML; its colour comes from the colour table.
struct BorderForm {
    std::string_view kind;  // w:val
    Number size;            // w:sz, in eighths of a point, from 2 to 96
    Number space;           // w:space, in points
    bool shadow = false;    // w:shadow
};

BorderForm borderForm(const RtfBorder& border);

/// The kind of a w:val, unset for one that isn't known; a width in twips from eighths of a point.
Number borderKind(std::string_view name);
constexpr std::int64_t borderWidth(std::int64_t eighthsOfPoint) { return eighthsOfPoint * 5 / 2; }

/// The w:val of a shading: "clear" when it has only a ground colour, "pct10", "solid", the name of a pattern.
std::string_view shadingName(const RtfShading& shading);
/// Sets pattern and value from a w:val. A name that isn't known changes nothing.
void setShadingName(RtfShading& shading, std::string_view name);

}  // namespace folioport::document
