#pragma once

#include <span>

#include "components/html/writer/Writing.h"
#include "document/model/seen/SeenStory.h"

namespace folioport::html::writer {

using Pieces = std::span<const document::SeenPiece>;

/// The look for the element that holds these pieces of a paragraph: that of its style, but for what none of the text
/// has, so that runs have little to say. Bold and italic that the style lacks stay with the runs.
const TextLook& blockLookOf(Writing& writing, const document::SeenParagraph& paragraph, Pieces pieces, Ink ink);

}  // namespace folioport::html::writer
