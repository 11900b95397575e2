#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {
namespace {

void renderCell(RtfOutput& output, const RtfTableCell& cell) {
    std::string& rtf = output.text;
    const int depth = output.position.tableDepth;
    // The mark of a cell ends a paragraph, which must lie as deep as the cell.
    if (!renderBlocks(output, cell.Items)) {
        rtf += "\\pard\\intbl";
        if (depth > 1) appendWord(rtf, "itap", depth);
    }
    rtf += depth > 1 ? "\\nestcell{\\nonesttables  }" : "\\cell";
}

void appendDefinition(std::string& rtf, const RtfTableRow& row) {
    rtf += "\\trowd";
    rtf += row.Property.written(rowWords);
    for (const RtfTableCell& cell : row.Cells) rtf += cell.Property.written(cellWords);
}

}  // namespace

void RenderToRtf(RtfOutput& output, const RtfTable& table) {
    std::string& rtf = output.text;
    const RtfOutput::Position outer = output.position;
    const bool isNested = ++output.position.tableDepth > 1;
    if (table.RowsBefore == 0) rtf += '\n';
    for (const RtfTableRow& row : table.Rows) {
        if (row.Cells.empty()) continue;
        rtf += '\n';
        if (!isNested) appendDefinition(rtf, row);
        for (const RtfTableCell& cell : row.Cells) renderCell(output, cell);
        if (isNested) {
            rtf += "{\\*\\nesttableprops";
            appendDefinition(rtf, row);
            rtf += "\\nestrow}{\\nonesttables \\par}";
        } else {
            rtf += "\\row";
        }
    }
    if (!table.GoesOn) rtf += '\n';
    output.position = outer;
}

}  // namespace folioport::rtf
