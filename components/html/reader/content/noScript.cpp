#include "components/html/reader/content/noScript.h"

#include <algorithm>

#include "components/html/tree/names.h"
#include "components/html/tree/neighboursOf.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

/// The `img` that an element is or holds.
pugi::xml_node imageIn(pugi::xml_node element) {
    const auto isImage = [](pugi::xml_node node) { return isOneOf(node.name(), {"img"}); };
    return isImage(element) ? element : element.find_node(isImage);
}

/// Whether an image names the picture of another in any attribute, as "data-src".
bool waitsFor(pugi::xml_node image, pugi::xml_node other) {
    const std::string_view address = other.attribute("src").value();
    return !address.empty() && std::ranges::any_of(image.attributes(), [&](const pugi::xml_attribute& attribute) {
        return attribute.value() == address;
    });
}

}  // namespace

pugi::xml_node imageWithoutScript(pugi::xml_node image) {
    const pugi::xml_node parent = image.parent();
    for (const pugi::xml_node beside : neighboursOf(isOneOf(parent.name(), {"picture"}) ? parent : image)) {
        if (!isOneOf(beside.name(), {"noscript"})) continue;
        if (const pugi::xml_node other = imageIn(beside); waitsFor(image, other)) return other;
    }
    return {};
}

bool holdsOwnPicture(pugi::xml_node noScript) {
    const pugi::xml_node image = imageIn(noScript);
    return image && std::ranges::none_of(neighboursOf(noScript), [&](pugi::xml_node beside) {
               return isOneOf(beside.name(), {"img", "picture"}) && waitsFor(imageIn(beside), image);
           });
}

}  // namespace folioport::html
