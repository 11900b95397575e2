#pragma once

#include "components/layout/boxes/LayoutContext.h"

namespace folioport::layout {

/// Keeps the widths of tables and the boxes of cells, without which nesting would cost 2 to the power of its depth.
class TableMeasures {
public:
    TableMeasures();
    ~TableMeasures();

    /// Called after each page: lets go of what the next one can't use.
    void endPage();
};

}  // namespace folioport::layout
