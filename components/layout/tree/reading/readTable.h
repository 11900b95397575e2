#pragma once

#include "components/layout/tree/reading/FoReading.h"

namespace folioport::layout {

/// `format` holds inside the table. Cells that would overlap move to the right or span less.
Table readTable(FoReading& reading, pugi::xml_node node, const Format& format);

}  // namespace folioport::layout
