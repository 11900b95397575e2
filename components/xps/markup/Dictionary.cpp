/*
 * Indexes the children of a dictionary element by their Key attributes. The map holds views into
 * the document's text, not copies, so the document must outlive it; `owner_` ensures that where it
 * is given.
 */
#include "components/xps/markup/Dictionary.h"

namespace folioport::xps {

Dictionary::Dictionary(std::string part, pugi::xml_node dictionary, std::shared_ptr<const XmlDocument> owner)
    : part_(std::move(part)), owner_(std::move(owner)) {
    for (const pugi::xml_node resource : dictionary.children()) {
        for (const pugi::xml_attribute attribute : resource.attributes()) {
            // Of two resources with the same key, emplace keeps the first.
            if (localName(attribute.name()) == "Key") resources_.emplace(attribute.value(), resource);
        }
    }
}

pugi::xml_node Dictionary::find(std::string_view key) const {
    const auto found = resources_.find(key);
    return found == resources_.end() ? pugi::xml_node() : found->second;
}

}  // namespace folioport::xps
