#pragma once

#include <pugixml.hpp>

namespace folioport::html {

/// Makes tables with `align` "left" or "right" that follow each other inside `parent`, as the columns of newsletters
/// do, the cells of one row, as far as `room` pixels hold them.
void joinFloatingTables(pugi::xml_node parent, double room);

}  // namespace folioport::html
