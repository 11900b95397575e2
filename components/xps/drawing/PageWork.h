#pragma once

#include <map>

#include "components/xps/markup/Color.h"
#include "components/xps/markup/Workload.h"
#include "components/xps/package/listPages.h"

namespace folioport::xps {

/// What all elements share while one page is drawn.
struct PageWork {
    const Page& page;
    Package& package;
    Workload load;
    std::map<pugi::xml_node, Color> meanColors;  // of tile brushes
};

}  // namespace folioport::xps
