#pragma once

#include "components/html/writer/text/StoryWriter.h"

namespace folioport::html::writer {

void writeTable(Writing& writing, const document::SeenTable& table, Surroundings around, bool beginsPage);

}  // namespace folioport::html::writer
