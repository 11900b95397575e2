#include "document/docxreader/text/TableGrid.h"

#include <algorithm>
#include <numeric>

#include "document/docxreader/elements.h"

namespace folioport::document {

TableGrid::TableGrid(pugi::xml_node node) {
    for (const pugi::xml_node column : node.children("w:gridCol"))
        widths_.push_back(std::clamp<std::int64_t>(measure(valueOf(column, "w:w")).value_or(0), 0, widestPage));
}

std::int64_t TableGrid::widthOf(std::ptrdiff_t first, std::ptrdiff_t count) const {
    return std::accumulate(widths_.begin() + first, widths_.begin() + first + count, std::int64_t{0});
}

bool TableGrid::knows(std::ptrdiff_t first, std::ptrdiff_t count) const {
    return first + count <= size() && std::all_of(widths_.begin() + first, widths_.begin() + first + count,
                                                  [](std::int64_t width) { return width > 0; });
}

}  // namespace folioport::document
