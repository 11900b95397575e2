#pragma once

#include <memory>
#include <string>

#include "platform/xml/XmlDocument.h"

namespace folioport::common {

/// The options of a load or save; nothing when they are no XML.
std::shared_ptr<XmlDocument> readOptions(const std::string& xml);

/// Whether an element of that name stands anywhere below the root.
bool hasElement(pugi::xml_node root, std::string_view name);

}  // namespace folioport::common
