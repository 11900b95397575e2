#include "document/docxreader/text/TableSize.h"

#include <algorithm>

#include "document/docxreader/text/Blocks.h"

namespace folioport::document {
namespace {

std::int64_t countIn(pugi::xml_node element, std::int64_t usual) {
    constexpr std::int64_t most = 1 << 20;
    return std::clamp<std::int64_t>(measure(valueOf(element)).value_or(usual), usual, most);
}

}  // namespace

TableSize::TableSize(Blocks table) {
    while (table.next()) {
        if (table.name() != "w:tr"_xml) continue;
        std::int64_t cellCount = 0, columnCount = 0;
        bool isDeleted = false;
        for (Blocks row = table.content(); row.next();) {
            if (row.name() == "w:trPr"_xml) {
                const pugi::xml_node properties = row.take();
                isDeleted |= !properties.child("w:del").empty();
                columnCount += countIn(properties.child("w:gridBefore"), 0);
            } else if (row.name() == "w:tc"_xml) {
                ++cellCount;
                columnCount += row.mayHave("gridSpan") ? countIn(row.take().child("w:tcPr").child("w:gridSpan"), 1) : 1;
            }
        }
        if (isDeleted || cellCount == 0) continue;
        ++rows;
        cells += cellCount;
        columns = std::max(columns, columnCount);
    }
}

}  // namespace folioport::document
