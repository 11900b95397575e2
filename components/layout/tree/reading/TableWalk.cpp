/*
 * Feeds a TableReader from an XML text that is passed through once. The constructor reads until
 * enough rows and at least one column are known and then settles the columns; each later readOn
 * adds rows. While group_ is set the walk is inside a body; footers and loose cells wait in later_
 * until the end.
 */
#include "components/layout/tree/reading/TableWalk.h"

namespace folioport::layout {

TableWalk::TableWalk(FoReading& reading, XmlWalk& text, const Format& format, Table& table)
    : text_(text), reader_(reading, text.tag(), format, table) {
    text_.open();
    while (!isAtEnd_ && (table.rows.size() < Table::leadingRows || !reader_.hasColumns())) readOn();
    reader_.settleColumns();
}

void TableWalk::readOn() {
    while (readRow() && reader_.isOpen()) {
    }
}

/// False at the end of the table.
bool TableWalk::readRow() {
    for (;;) {
        const bool isThere = text_.next();
        if (!group_ && !isThere) {
            reader_.readGroups(later_);
            reader_.finish();
            isAtEnd_ = true;
            return false;
        }
        if (!group_) {
            readPart();
        } else if (!isThere) {
            group_.reset();
        } else if (text_.name().ends_with("table-row")) {
            reader_.readRow(text_.take(), *group_);
            return true;
        } else if (text_.name().ends_with("table-cell")) {
            // The last child is the copy of the open body's tag, since nothing else is appended
            // while a body is open.
            later_.last_child().append_copy(text_.take());
        }
    }
}

void TableWalk::readPart() {
    switch (textHash(localName(text_.name()))) {
        case "table-column"_element: reader_.readColumn(text_.take()); break;
        case "table-header"_element: reader_.readGroup(text_.take()); break;
        case "table-footer"_element: later_.append_copy(text_.take()); break;
        case "table-body"_element:
            later_.append_copy(text_.tag());
            group_ = reader_.formatOf(text_.tag());
            text_.open();
            break;
        default: break;
    }
}

}  // namespace folioport::layout
