#pragma once

#include "components/html/writer/text/StoryWriter.h"

namespace folioport::html::writer {

/// The text of a shape as a block with the shape's ground and line.
void writeTextBox(Writing& writing, const document::SeenBox& box, Surroundings around);

}  // namespace folioport::html::writer
