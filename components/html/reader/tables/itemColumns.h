#pragma once

#include <span>
#include <vector>

#include "components/html/reader/tables/itemsOf.h"

namespace folioport::html {

/// The columns in which the items of a container stand.
struct ItemColumns {
    std::vector<Length> widths;
    std::vector<float> shares;  // of the room that the widths leave; one for each
    Spread spread = Spread::toStart;

    int count() const { return static_cast<int>(widths.size()); }
    void add(Length width, float share);
    bool haveShares() const;
};

/// On `width` points. None, or only one, for items that stand below each other.
ItemColumns columnsOf(std::span<const Item> items, const ComputedStyle& container, double width, Reading& reading);

}  // namespace folioport::html
