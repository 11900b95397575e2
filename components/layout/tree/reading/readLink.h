#pragma once

#include <pugixml.hpp>

#include "components/layout/tree/Document.h"

namespace folioport::layout {

/// The target of an element with a destination; null for an address whose scheme isn't harmless.
const std::string* readLink(pugi::xml_node link, Document& document);

}  // namespace folioport::layout
