#pragma once

#include <map>
#include <optional>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "components/html/css/ComputedStyle.h"
#include "document/model/RtfDocument.h"

namespace folioport::html {

/// How a list marks its items.
struct SignLook {
    NumberFormat format = NumberFormat::Bullet;
    std::string before;  // of a number, or the bullet itself
    std::string behind;
    std::optional<Color> color;  // none: that of the text

    auto operator<=>(const SignLook&) const = default;
};

struct ItemSign : SignLook {
    std::optional<std::int64_t> number;  // none: as the list counts
};

ItemSign signOf(const ListMarker& marker);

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
    std::optional<ItemMark> nextItem(pugi::xml_node item, const ItemSign& sign, bool isShaded);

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

    int define(const SignLook& look, int hanging, int levelCount, std::int64_t start);
    document::RtfListLevelProperty levelOf(const SignLook& look, int hanging, int index);
    int addOverride(document::RtfListOverrideProperty entry);

    document::RtfDocument& document_;
    std::vector<OpenList> open_;  // the first is for items outside of all lists
    std::set<SignLook> looks_;
    std::map<SignLook, int> bulletLists_;
    std::map<std::tuple<SignLook, int, int>, Counter> counters_;  // by look, hanging and level
};

}  // namespace folioport::html
