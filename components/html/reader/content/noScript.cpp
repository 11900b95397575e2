#include "components/html/reader/content/noScript.h"

#include <algorithm>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "components/html/tree/names.h"
#include "components/html/tree/neighboursOf.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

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

bool isNoScript(pugi::xml_node node) { return isOneOf(node.name(), {"noscript"}); }

/// Adds the texts in a node apart from `noscript`, and from links, as menus can be longer than what they lead to.
void addTexts(pugi::xml_node node, std::vector<std::string_view>& texts) {
    const std::string_view name = node.name(), text = trim(node.value());
    if (isOneOf(name, {"script", "style", "template"}) || (name == "a" && node.attribute("href"))) return;
    const bool isMarkup = text.starts_with('<');  // as some browsers save what is in a `noscript`
    if (!text.empty() && !isMarkup) texts.push_back(text);
    for (const pugi::xml_node child : node.children())
        if (!isNoScript(child)) addTexts(child, texts);
}

std::size_t lengthOf(const std::vector<std::string_view>& texts) {
    std::size_t bytes = 0;
    for (const std::string_view text : texts) bytes += text.size();
    return bytes;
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

bool isMostlyInNoScript(pugi::xml_node body) {
    constexpr std::size_t longestNotice = 1000;  // that a page needs scripts
    std::vector<std::string_view> waiting, elsewhere;
    int depth = 0;
    for (pugi::xml_node node = body; node; node = nextNode(node, body, depth))
        if (isNoScript(node)) addTexts(node, waiting);
    if (lengthOf(waiting) <= longestNotice) return false;
    addTexts(body, elsewhere);
    const std::unordered_set<std::string_view> written(elsewhere.begin(), elsewhere.end());
    std::erase_if(waiting, [&](std::string_view text) { return written.contains(text); });
    return lengthOf(waiting) > std::max(longestNotice, lengthOf(elsewhere));
}

}  // namespace folioport::html
