#include "components/html/tree/resources/PageResources.h"

#include "components/html/tree/resources/absoluteAddress.h"
#include "components/html/tree/resources/addresses.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

std::string_view baseOf(pugi::xml_node root) {
    // What stands before the head makes a parser put all of that into the body.
    for (const pugi::xml_node part : {root.child("head"), root.child("body")}) {
        for (const pugi::xml_node base : part.children("base")) {
            const std::string_view address = trim(base.attribute("href").value());
            if (!address.empty() && address.size() <= longestBase) return address;
        }
    }
    return {};
}

}  // namespace

PageResources::PageResources(pugi::xml_node root, std::string name, const Resources& files)
    : files_(files), pageName_(std::move(name)), base_(baseOf(root)) {}

std::optional<std::string> PageResources::findHeld(std::string_view address, std::string_view origin) const {
    if (!base_.empty() && origin == pageName_) {
        if (auto name = files_.find(absoluteAddress(address, base_), origin)) return name;
    }
    return files_.find(address, origin);
}

}  // namespace folioport::html
