#pragma once

#include "components/docxrenderer/tables/OpenRows.h"

namespace folioport::docxrenderer {

/// Whether the words of the rows tell that they are a list, a contents, formulas or code, and no table.
bool isListOrCode(const OpenRows& rows);

}  // namespace folioport::docxrenderer
