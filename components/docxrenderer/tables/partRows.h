#pragma once

#include "components/docxrenderer/tables/Table.h"
#include "components/docxrenderer/tables/findDrawnRows.h"

namespace folioport::docxrenderer {

/// Parts the rows of a table that has lines only between its columns, as many invoices do.
void partRows(Table& table, const DrawnPage& page, const DrawnRows& drawn);

}  // namespace folioport::docxrenderer
