#pragma once

#include "components/layout/tree/reading/FoReading.h"

namespace folioport::layout {

/// Makes a section of each page sequence, and an empty one when there is none. Each has at least one paragraph.
void readSections(FoReading& reading, pugi::xml_node root);

}  // namespace folioport::layout
