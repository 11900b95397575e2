#pragma once

#include <map>
#include <optional>
#include <pugixml.hpp>
#include <tuple>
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

/// Counts the items of the lists that are open. Each count that starts anew is a list of the document; when those get
/// too many, it is only an override of one that looks alike.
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
        int step = 1;          // a document counts only upwards
        int listOverride = 0;  // of the last item, if that has a number
    };
    /// A list of the document. All its overrides share its count, so only the newest can go on.
    struct Counter {
        int listId = 0;
        int listOverride = 0;
    };

    int define(const ListMarker& marker, int hanging, int levelCount, std::int64_t start);
    int addOverride(document::RtfListOverrideProperty entry);

    document::RtfDocument& document_;
    std::vector<OpenList> open_;  // the first is for items outside of all lists
    std::array<int, 3> bulletLists_{};
    std::map<std::tuple<NumberFormat, int, int>, Counter> counters_;  // by format, hanging and level
};

}  // namespace folioport::html
