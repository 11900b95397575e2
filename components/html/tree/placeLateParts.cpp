#include "components/html/tree/placeLateParts.h"

#include <ranges>
#include <unordered_map>
#include <vector>

#include "components/html/tree/names.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

bool isComment(pugi::xml_node node, std::string_view text) {
    return node.type() == pugi::node_comment && node.value() == text;
}

/// It stays in the tree, where nobody sees it, as other parts may have their places in it.
void hideStandIn(pugi::xml_node place) {
    if (!isComment(place.previous_sibling(), "$?")) return;
    for (pugi::xml_node node = place.next_sibling(); node; node = node.next_sibling()) {
        if (isComment(node, "/$") || isComment(node, "$?")) return;
        if (node.attribute("hidden")) continue;
        node.type() == pugi::node_element ? node.set_name("template") : node.set_value("");
    }
}

}  // namespace

void placeLateParts(pugi::xml_node root) {
    std::unordered_map<std::string_view, pugi::xml_node> places;
    std::vector<std::pair<pugi::xml_node, pugi::xml_node>> moves;
    int depth = 0;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        const std::string_view id = node.attribute("id").value();
        if (id.size() < 3 || id[1] != ':') continue;
        const std::string_view number = id.substr(2);
        if (node.name() == std::string_view("template") && (id[0] == 'B' || id[0] == 'P')) {
            places.emplace(number, node);
        } else if (const auto place = places.find(number); id[0] == 'S' && place != places.end()) {
            if (node.attribute("hidden")) moves.emplace_back(node, place->second);
        }
    }
    for (auto [part, place] : std::views::reverse(moves)) {  // so that none is moved with all that it already holds
        hideStandIn(place);
        part.remove_attribute("hidden");
        part.append_attribute("style") = "display:contents";
        place.parent().insert_move_after(part, place);
    }
}

}  // namespace folioport::html
