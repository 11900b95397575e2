#pragma once

#include <vector>

namespace folioport::document {

struct TextItem;

/// A story: paragraphs and tables in their order. Include "document/model/RtfDocument.h" to work with its items.
using TextItemContainer = std::vector<TextItem>;

}  // namespace folioport::document
