#pragma once

#include <cstddef>
#include <cstdint>
#include <pugixml.hpp>
#include <vector>

namespace folioport::document {

/// The columns that a table names ("w:tblGrid"). One without a width has 0.
class TableGrid {
public:
    /// No page is wider. Larger widths are nonsense, and their sums would leave the range of numbers.
    static constexpr std::int64_t widestPage = 22 * 1440;

    TableGrid() = default;
    explicit TableGrid(pugi::xml_node node);

    std::ptrdiff_t size() const { return std::ssize(widths_); }
    const std::vector<std::int64_t>& widths() const { return widths_; }
    std::int64_t widthOf(std::ptrdiff_t first, std::ptrdiff_t count) const;
    /// Whether each of these columns exists and has a width.
    bool knows(std::ptrdiff_t first, std::ptrdiff_t count) const;
    bool isComplete() const { return size() > 0 && knows(0, size()); }

private:
    std::vector<std::int64_t> widths_;
};

}  // namespace folioport::document
