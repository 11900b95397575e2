#pragma once

#include <pugixml.hpp>

namespace folioport::html {

/// A server can send a page's parts as they get ready. Each late one comes hidden, as "S:1", and a script puts it where
/// a template "B:1" or "P:1" keeps its place, instead of the stand-in between the comments "$?" and "/$". This does the
/// same for a page that no script has seen.
void placeLateParts(pugi::xml_node root);

}  // namespace folioport::html
