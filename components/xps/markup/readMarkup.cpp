#include "components/xps/markup/readMarkup.h"

#include <algorithm>
#include <cstring>
#include <limits>
#include <vector>

#include "components/xps/markup/Workload.h"
#include "platform/object/Failure.h"

namespace folioport::xps {
namespace {

// Nothing that lies deeper is ever drawn, and to move a node takes a step for each level above it.
constexpr int deepestAlternative = 1024;

void replaceWithFallback(pugi::xml_node alternatives) {
    pugi::xml_node parent = alternatives.parent();
    const pugi::xml_node fallback = alternatives.child("Fallback");
    while (const pugi::xml_node content = fallback.first_child()) parent.insert_move_before(content, alternatives);
    // What remains stays where it is: no reader looks into it.
}

}  // namespace

std::shared_ptr<XmlDocument> readMarkup(std::string bytes) {
    constexpr std::ptrdiff_t mostTags = 2 * Workload::mostElements;
    if (std::ssize(bytes) > mostTags && std::ranges::count(bytes, '<') > mostTags)
        throw Failure(errorFileFormat, "it has too many elements");
    // What lies too deep is left out when it is drawn.
    const auto document = XmlDocument::parse(std::move(bytes), {.maximumDepth = std::numeric_limits<int>::max()});
    const pugi::xml_node root = document->root();
    std::vector<pugi::xml_node> alternatives;
    int depth = 0;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        if (std::strchr(node.name(), ':')) node.set_name(std::string(localName(node.name())).c_str());
        if (node.name() == std::string_view("AlternateContent") && node != root && depth < deepestAlternative)
            alternatives.push_back(node);
    }
    for (const pugi::xml_node node : alternatives) replaceWithFallback(node);
    return document;
}

}  // namespace folioport::xps
