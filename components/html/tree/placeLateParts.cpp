#include "components/html/tree/placeLateParts.h"

#include <ranges>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "components/html/tree/names.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

using Numbers = std::unordered_map<std::string_view, std::string_view>;

/// Adds what the calls `$RC("B:1","S:2")` of a script, or `$RR` with more behind, say: the number of the part for each
/// place.
void addNumbers(std::string_view script, Numbers& numbers) {
    constexpr std::string_view call = "(\"B:", between = "\",\"S:";
    constexpr std::size_t longestCall = 40, idInCall = 2;
    for (std::size_t at = 0; (at = script.find(call, at)) != script.npos; at += call.size()) {
        const std::string_view arguments = script.substr(at + idInCall, longestCall);
        const std::size_t end = arguments.find(between);
        if (end == arguments.npos) continue;
        const std::string_view number = arguments.substr(end + between.size());
        numbers.emplace(arguments.substr(0, end), number.substr(0, number.find('"')));
    }
}

/// Hides what stands between a place and its closing comment in the template itself.
void hideStandIn(pugi::xml_node place) {
    const auto commentOf = [](pugi::xml_node node) {
        return std::string_view(node.type() == pugi::node_comment ? node.value() : "");
    };
    if (commentOf(place.previous_sibling()) != "$?") return;
    int depth = 1;
    do {
        const std::string_view comment = commentOf(place.next_sibling());
        depth += comment.starts_with('$') - (comment == "/$");
    } while (depth > 0 && place.append_move(place.next_sibling()));
}

}  // namespace

void placeLateParts(pugi::xml_node root) {
    int depth = 0;
    Numbers numbers;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth))
        if (node.parent().name() == std::string_view("script")) addNumbers(node.value(), numbers);

    std::unordered_map<std::string_view, pugi::xml_node> places;  // by the numbers of their parts
    std::vector<std::pair<pugi::xml_node, pugi::xml_node>> moves;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        const std::string_view id = node.attribute("id").value();
        if (id.size() < 3 || id[1] != ':') continue;
        if (node.name() == std::string_view("template") && (id[0] == 'B' || id[0] == 'P')) {
            const auto named = numbers.find(id);
            places.emplace(named == numbers.end() ? id.substr(2) : named->second, node);
        } else if (id[0] == 'S' && (node.attribute("hidden") || node.parent().attribute("hidden"))) {
            if (const auto place = places.extract(id.substr(2))) moves.emplace_back(node, place.mapped());
        }
    }
    for (auto [part, place] : std::views::reverse(moves)) {  // so that none is moved with all that it already holds
        hideStandIn(place);
        part.remove_attribute("hidden");
        const bool hasRows = isOneOf(part.name(), {"table", "tbody"});
        part.append_attribute("style") = hasRows ? "display:table-row-group" : "display:contents";
        place.parent().insert_move_after(part, place);
    }
}

}  // namespace folioport::html
