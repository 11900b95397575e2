#pragma once

#include <string>

#include "components/layout/tree/readFo.h"

namespace folioport::layout {

/// The document with the text of all its sections.
std::unique_ptr<const Document> readWhole(
    std::string xml, std::function<void()> checkpoint = [] {});

/// Blocks as a short text, divided by "|". A table is "[a,b/c,d]", with "@column:columns×rows" behind a cell that is
/// moved or merged. "{…}" is a float, "(…)" a footnote, "<…>" a label, "#" a page field, "@name" an anchor; "->" leads
/// to a link's target.
std::string outline(const Story& blocks);

}  // namespace folioport::layout
