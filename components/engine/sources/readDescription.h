#pragma once

#include <memory>
#include <string>

#include "platform/object/Failure.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::engine {

/// The description of a page source. Throws Failure (E_INVALIDARG) when it is no XML.
inline std::shared_ptr<XmlDocument> readDescription(const std::string& xml) {
    return withCode(E_INVALIDARG, [&] { return XmlDocument::parse(xml); });
}

}  // namespace folioport::engine
