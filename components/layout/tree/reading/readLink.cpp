/*
 * Turns an element's destination into a string kept in the document's links and gives back a
 * pointer to that entry.
 */
#include "components/layout/tree/reading/readLink.h"

#include "components/layout/tree/reading/values.h"
#include "platform/text/hasHarmlessScheme.h"
#include "platform/text/utf8.h"

namespace folioport::layout {

const std::string* readLink(pugi::xml_node link, Document& document) {
    const std::string_view anchor = valueOf(link, "internal-destination");
    const std::string_view address = trim(addressOf(valueOf(link, "external-destination")));
    // An internal destination wins over an external one: "intro" becomes "#intro".
    if (!anchor.empty()) return &document.links.emplace_back('#' + std::string(anchor));
    return !address.empty() && hasHarmlessScheme(address) ? &document.links.emplace_back(address) : nullptr;
}

}  // namespace folioport::layout
