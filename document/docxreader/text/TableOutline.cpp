#include "document/docxreader/text/TableOutline.h"

#include <algorithm>
#include <string>
#include <utility>

#include "document/docxreader/text/Blocks.h"

namespace folioport::document {
namespace {

std::int64_t countIn(pugi::xml_node element, std::int64_t least) {
    constexpr std::int64_t most = 1 << 20;
    return std::clamp<std::int64_t>(measure(valueOf(element)).value_or(least), least, most);
}

struct RowOutline {
    RowOutline(Blocks row, bool needsWidths) {
        while (row.next()) {
            if (row.name() == "w:trPr"_xml) {
                const pugi::xml_node properties = row.take();
                isDeleted |= !properties.child("w:del").empty();
                columns += countIn(properties.child("w:gridBefore"), 0);
                for (const char* gap : {"w:gridBefore", "w:gridAfter", "w:wBefore", "w:wAfter"})
                    hasGaps |= !properties.child(gap).empty();
            } else if (row.name() == "w:tc"_xml) {
                ++cells;
                ++columns;
                if (!needsWidths && !row.mayHave("gridSpan")) continue;
                const pugi::xml_node properties = row.take().child("w:tcPr");
                const pugi::xml_node span = properties.child("w:gridSpan"), width = properties.child("w:tcW");
                columns += countIn(span, 1) - 1;
                for (const std::string_view value : {valueOf(span), valueOf(width, "w:w"), valueOf(width, "w:type")})
                    widths.append(value).append(1, ';');
            }
        }
    }

    std::int64_t cells = 0;
    std::int64_t columns = 0;
    std::string widths;  // as the cells say them
    bool hasGaps = false;
    bool isDeleted = false;
};

}  // namespace

TableOutline::TableOutline(pugi::xml_node table) : grid(table.child("w:tblGrid")) {
    const auto isCell = [](pugi::xml_node node) { return xmlName(node) == "w:tc"_xml; };
    for (const pugi::xml_node row : contentOf(table)) {
        if (xmlName(row) != "w:tr"_xml || row.child("w:trPr").child("w:del")) continue;
        const std::ptrdiff_t count = std::ranges::count_if(contentOf(row), isCell);
        rows += count > 0;
        cells += count;
    }
}

TableOutline::TableOutline(Blocks table, const std::function<void()>& passRow) : isRegular(true) {
    std::string widths;
    while (table.next()) {
        if (table.name() == "w:tblGrid"_xml) grid = TableGrid(table.take());
        if (table.name() != "w:tr"_xml) continue;
        passRow();
        const bool hasGrid = grid.isComplete();
        const bool needsWidths = !hasGrid && cells >= cellsOfPart;
        const RowOutline row(table.content(), needsWidths);
        if (row.isDeleted || row.cells == 0) continue;
        if (hasGrid) isRegular &= row.columns <= grid.size();
        if (needsWidths) {
            if (widths.empty()) widths = row.widths;
            isRegular &= !row.hasGaps && row.widths == widths;
        }
        ++rows;
        cells += row.cells;
    }
}

}  // namespace folioport::document
