#pragma once

#include <optional>
#include <string_view>

#include "document/model/tables/RtfColorTable.h"

namespace folioport::document {

/// The w:highlight name nearest to a colour.
std::string_view HighlightName(const RtfColor& color);
/// The colour of a w:highlight name; none for "none" and unknown names.
std::optional<RtfColor> highlightColor(std::string_view name);

}  // namespace folioport::document
