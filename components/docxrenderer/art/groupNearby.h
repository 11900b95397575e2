#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "components/docxrenderer/page/BoxIndex.h"

namespace folioport::docxrenderer {

struct Group {
    graphics::Box box;
    std::vector<std::uint32_t> numbers;  // in the order of the entries
};

/// Joins the boxes that come within about `gap` of each other. They lie on a page; the time follows their number and
/// the page's size, however they overlap.
std::vector<Group> groupNearby(std::span<const BoxIndex::Entry> entries, double gap);

/// All in one; there must be an entry.
Group groupAll(std::span<const BoxIndex::Entry> entries);

}  // namespace folioport::docxrenderer
