#include "components/common/formats/readOptions.h"

#include "platform/object/Failure.h"

namespace folioport::common {

std::shared_ptr<XmlDocument> readOptions(const std::string& xml) try {
    // Their text goes on to the format components: a password may begin with a blank.
    return XmlDocument::parse(xml, {.keepAll = true, .maximumDepth = 1000});
} catch (const Failure&) {
    return nullptr;
}

bool hasElement(pugi::xml_node root, std::string_view name) {
    return !root.find_node([&](pugi::xml_node node) { return node.name() == name; }).empty();
}

}  // namespace folioport::common
