#include "components/html/tree/neighboursOf.h"

#include "platform/text/utf8.h"

namespace folioport::html {

std::array<pugi::xml_node, 2> neighboursOf(pugi::xml_node element) {
    using Step = pugi::xml_node (pugi::xml_node::*)() const;
    const auto next = [&](Step step) {
        pugi::xml_node node = (element.*step)();
        while (node.type() == pugi::node_pcdata && trim(node.value()).empty()) node = (node.*step)();
        return node;
    };
    return {next(&pugi::xml_node::previous_sibling), next(&pugi::xml_node::next_sibling)};
}

}  // namespace folioport::html
