#pragma once

#include <optional>
#include <string_view>

#include "components/rtf/model/tables/RtfColorTable.h"

namespace folioport {

/// The w:highlight name nearest to a colour.
std::string_view HighlightName(const RtfColor& color);
/// The colour of a w:highlight name; none for "none" and unknown names.
std::optional<RtfColor> HighlightColor(std::string_view name);

}  // namespace folioport
