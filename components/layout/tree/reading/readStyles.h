#pragma once

#include "components/layout/tree/reading/FontFamilies.h"

namespace folioport::layout {

/// What the attributes of an element make of the style around it.
TextStyle readTextStyle(pugi::xml_node node, TextStyle style, FontFamilies& families);
/// Spaces, keeps, lines and ground are a block's own; the rest is inherited.
ParagraphStyle readParagraphStyle(pugi::xml_node node, const ParagraphStyle& around, Length fontSize);
CellStyle readCellStyle(pugi::xml_node node);
TableBorders readTableBorders(pugi::xml_node node);

TabStop::Kind tabKindOf(std::string_view name);
Leader leaderOf(std::string_view name);
/// From `display-align`.
VerticalAlignment verticalAlignmentOf(pugi::xml_node node);

}  // namespace folioport::layout
