#include "components/docxrenderer/structure/findDrawnColumns.h"

#include <algorithm>
#include <ranges>

namespace folioport::docxrenderer {

namespace {

constexpr std::uint32_t never = std::numeric_limits<std::uint32_t>::max();

/// From when to when something was drawn.
struct Period {
    std::uint32_t first = never;
    std::uint32_t last = 0;

    bool isEmpty() const { return first == never; }
    void add(const DrawnPart& part) {
        first = std::min(first, part.first);
        last = std::max(last, part.last);
    }
};

/// Something may stand a little higher than what was drawn before it on the same line.
bool areSideBySide(Rows rows) {
    return std::ranges::all_of(rows, [&](const Row& row) { return row.box.centre().y >= rows.back().box.y; });
}

}  // namespace

std::vector<DrawnColumns> findDrawnColumns(Rows rows, Extent strip, bool rightToLeft, double left) {
    const auto partsOf = [&](const Row& row) {
        return row.parts | std::views::filter([&](const DrawnPart& part) { return part.right > left; });
    };
    std::vector<Period> below(rows.size() + 1);  // each row, and all that follow
    for (std::size_t i = rows.size(); i-- > 0;) {
        below[i] = below[i + 1];
        for (const DrawnPart& part : partsOf(rows[i])) below[i].add(part);
    }

    std::vector<DrawnColumns> found;
    std::size_t begin = 0;  // of what may belong to the next columns
    bool goesOn = false;    // the second of the last columns
    std::size_t top = 0;    // of the rows that were drawn together, with what they have on both sides
    Period above, before, behind;
    for (std::size_t end = 1; end <= rows.size(); ++end) {
        for (const DrawnPart& part : partsOf(rows[end - 1])) {
            above.add(part);
            if (part.left < strip.left) (rightToLeft ? behind : before).add(part);
            if (part.right > strip.right) (rightToLeft ? before : behind).add(part);
        }
        if (above.last > below[end].first) continue;
        if (!before.isEmpty() && !behind.isEmpty() && !areSideBySide(rows.subspan(top, end - top))) {
            if (before.last > behind.first) return {};
            found.push_back({rows.subspan(begin, end - begin), top - begin});
            goesOn = true;
        } else if (goesOn && before.isEmpty() && !behind.isEmpty()) {
            DrawnColumns& columns = found.back();
            columns.below += end - begin;
            columns.rows = {columns.rows.begin(), rows.begin() + end};
        } else if (!before.isEmpty()) {
            goesOn = false;
        }
        if (!behind.isEmpty()) begin = end;
        top = end;
        before = behind = {};
    }
    return found;
}

}  // namespace folioport::docxrenderer
