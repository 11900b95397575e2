#include "components/html/reader/tables/joinFloatingTables.h"

#include <vector>

#include "components/html/tree/names.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

bool floatsTo(pugi::xml_node node, std::string_view side) {
    return isOneOf(node.name(), {"table"}) && equalIgnoringCase(node.attribute("align").value(), side);
}

bool isFloating(pugi::xml_node node) { return floatsTo(node, "left") || floatsTo(node, "right"); }

bool isNothing(pugi::xml_node node) { return node.type() != pugi::node_element && trim(node.value()).empty(); }

/// In pixels; 0 where the table doesn't say it.
double widthOf(pugi::xml_node table, double room) {
    const std::string_view width = table.attribute("width").value();
    return leadingNumber(width) * (width.ends_with('%') ? room / 100 : 1);
}

/// The floating tables from `first` on that stand beside each other.
std::vector<pugi::xml_node> rowFrom(pugi::xml_node first, double room) {
    constexpr double tolerance = 1.1;  // a page's own width is often a little more than the paper's
    std::vector<pugi::xml_node> row;
    double width = 0;
    for (pugi::xml_node next = first; isFloating(next) || (next && isNothing(next)); next = next.next_sibling()) {
        if (isNothing(next)) continue;
        width += widthOf(next, room);
        if (width > room * tolerance) break;
        row.push_back(next);
    }
    return row;
}

void moveToCell(pugi::xml_node table, pugi::xml_node row) {
    pugi::xml_node cell = row.append_child("td");
    cell.append_attribute("valign") = "top";
    if (pugi::xml_attribute width = table.attribute("width")) {
        cell.append_attribute("width") = width.value();
        width = "100%";
    }
    cell.append_move(table);
}

}  // namespace

void joinFloatingTables(pugi::xml_node parent, double room) {
    for (pugi::xml_node node = parent.child("table"); node; node = node.next_sibling("table")) {
        const std::vector<pugi::xml_node> tables = isFloating(node) ? rowFrom(node, room) : std::vector{node};
        if (tables.size() < 2) continue;
        pugi::xml_node joined = parent.insert_child_before("table", node);
        joined.append_attribute("cellpadding") = "0";
        if (floatsTo(tables.back(), "right")) joined.append_attribute("width") = "100%";
        pugi::xml_node row = joined.append_child("tr");
        for (const pugi::xml_node table : tables) moveToCell(table, row);
        node = joined;
    }
}

}  // namespace folioport::html
