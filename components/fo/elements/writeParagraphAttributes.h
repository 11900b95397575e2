#pragma once

#include "components/fo/Writing.h"

namespace folioport::fo {

/// Appends to the start tag of a block all that its paragraph says, but for the look of its characters.
void writeParagraphAttributes(Writing& writing, const document::RtfParagraph& paragraph);

/// Of an `RtfTab::LeaderCode`; empty without one.
std::string_view leaderName(document::Number leader);

}  // namespace folioport::fo
