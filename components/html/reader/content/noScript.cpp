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

/// In bytes, apart from links, as menus can be longer than what they lead to.
struct TextLengths {
    std::size_t inNoScript = 0;
    std::size_t elsewhere = 0;

    void add(pugi::xml_node node, bool isInNoScript) {
        const std::string_view name = node.name(), text = trim(node.value());
        if (isOneOf(name, {"script", "style", "template"}) || (name == "a" && node.attribute("href"))) return;
        // Some browsers save the tags in a `noscript` as text.
        if (!isInNoScript || !text.starts_with('<')) (isInNoScript ? inNoScript : elsewhere) += text.size();
        for (const pugi::xml_node child : node.children()) add(child, isInNoScript || name == "noscript");
    }
};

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

bool isMostlyInNoScript(pugi::xml_node body) {
    constexpr std::size_t longestNotice = 1000;  // that a page needs scripts
    TextLengths lengths;
    lengths.add(body, false);
    return lengths.inNoScript > std::max(longestNotice, lengths.elsewhere);
}

}  // namespace folioport::html
