#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "components/rtf/modelNames.h"
#include "document/model/RtfDocument.h"

namespace folioport::rtf {

class RtfReader;

/// The tables that are open where the text has got to, one in a cell of the other.
///
/// RTF has no brackets round tables: each paragraph says how deep it lies, and marks end cells and rows.
class OpenTables {
public:
    explicit OpenTables(RtfReader& reader) : reader_(reader) {}
    OpenTables(const OpenTables&) = delete;
    OpenTables& operator=(const OpenTables&) = delete;
    ~OpenTables();

    bool empty() const { return tables_.empty(); }

    /// Opens and closes tables until `depth` are open. What is finished outside of all tables goes to `output`.
    template <class Output>
    void setDepth(std::int64_t depth, Output&& output) {
        while (std::int64_t(tables_.size()) > depth) {
            TextItemContainer items = close();
            if (tables_.empty()) {
                for (TextItem& item : items) output(std::move(item));
            } else {
                addItems(std::move(items));
            }
        }
        open(depth);
    }

    /// These work on the innermost table.
    void addItem(TextItem item);
    /// Adds what a paragraph holds, but for blanks, to the last one; false when there is none.
    bool addToLastParagraph(RtfParagraph& paragraph);
    void endCell();
    void endRow();

private:
    struct OpenTable {
        RtfTable table;
        RtfTableRow row;                    // with the cells that are finished
        TextItemContainer cell;             // what the open cell holds
        Shared<RtfRowProperty> definition;  // of the row
    };

    void open(std::int64_t depth);
    static void finishRow(OpenTable& open);
    TextItemContainer close();
    void addItems(TextItemContainer items);

    RtfReader& reader_;
    std::vector<OpenTable> tables_;
};

}  // namespace folioport::rtf
