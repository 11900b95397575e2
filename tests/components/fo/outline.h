#pragma once

#include <string>

#include "components/layout/tree/Nodes.h"

namespace folioport::layout {

/// Blocks as a short text, divided by "|". A table is "[a,b/c,d]", with "@column:columns×rows" behind a cell that is
/// moved or merged. "{…}" is a float, "(…)" a footnote, "<…>" a label, "#" a page field, "@name" an anchor; "->" leads
/// to a link's target.
std::string outline(const Blocks& blocks);

}  // namespace folioport::layout
