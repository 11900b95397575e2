#pragma once

#include <vector>

namespace folioport {

struct TextItem;

/// A story: paragraphs and tables in their order. Include "components/rtf/model/RtfDocument.h" to work with its items.
using TextItemContainer = std::vector<TextItem>;

}  // namespace folioport
