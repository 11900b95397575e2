#include "components/layout/tree/reading/Links.h"

#include "components/layout/tree/reading/values.h"
#include "platform/text/hasHarmlessScheme.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::layout {

Links::Links(Document& document, pugi::xml_node root) : targets_(document.links) {
    int depth = 0;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        for (pugi::xml_attribute attribute = node.first_attribute(); attribute;
             attribute = attribute.next_attribute()) {
            const char* name = attribute.name();
            if (*name != 'i' && *name != 'r') continue;
            if (name == std::string_view("id")) anchors_.try_emplace(attribute.value(), node);
            if (name == std::string_view("ref-id") || name == std::string_view("internal-destination"))
                references_.insert(attribute.value());
        }
    }
}

const std::string* Links::targetOf(pugi::xml_node link) {
    const std::string_view anchor = valueOf(link, "internal-destination");
    const std::string_view address = trim(addressOf(valueOf(link, "external-destination")));
    if (!anchor.empty()) return &targets_.emplace_back('#' + std::string(anchor));
    return !address.empty() && hasHarmlessScheme(address) ? &targets_.emplace_back(address) : nullptr;
}

bool Links::isWantedAnchor(pugi::xml_node node, std::string_view id) const {
    return references_.contains(id) && anchors_.at(id) == node;
}

}  // namespace folioport::layout
