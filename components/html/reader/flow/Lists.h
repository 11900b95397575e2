#pragma once

#include <optional>
#include <pugixml.hpp>
#include <vector>

#include "components/html/css/ComputedStyle.h"
#include "document/model/RtfDocument.h"

namespace folioport::html {

/// What makes a paragraph the first of a list's item.
struct ItemMark {
    int listOverride;
    int level;
    int hanging;  // twips from the sign to the text
};

/// Counts the items of the lists that are open, and enters a list in the document for each that has numbers.
class Lists {
public:
    explicit Lists(document::RtfDocument& document) : document_(document), open_(1) {}

    void open(pugi::xml_node list);
    void close() { open_.pop_back(); }
    /// Nothing for an item without a sign.
    std::optional<ItemMark> nextItem(pugi::xml_node item, const ListMarker& marker, bool isShaded);

private:
    struct OpenList {
        std::int64_t next = 1;
        NumberFormat format = NumberFormat::None;  // of the document's list that goes on with `next`
        ItemMark mark{};
    };

    int define(const ListMarker& marker, int hanging, int levelCount, std::int64_t start);

    document::RtfDocument& document_;
    std::vector<OpenList> open_;  // the first is for items outside of all lists
    std::array<int, 3> bulletLists_{};
};

}  // namespace folioport::html
