#pragma once

#include "components/layout/tree/reading/FoReading.h"

namespace folioport::layout {

/// Fills a table, in which cells that would overlap move to the right or span less.
class TableReader {
public:
    /// Of the node only the tag counts; `format` holds inside it.
    TableReader(FoReading& reading, pugi::xml_node node, const Format& format, Table& table);

    void readColumn(pugi::xml_node node);
    /// The rows of all groups in an element, that of the header first.
    void readGroups(pugi::xml_node node);
    void readGroup(pugi::xml_node node);
    Format formatOf(pugi::xml_node group) { return reading_.formats.of(group, format_); }
    void readRow(pugi::xml_node node, const Format& group, bool isHeader = false) {
        readCells(node, reading_.formats.of(node, group), isHeader);
    }

    bool hasColumns() const { return !table_.grid.empty() || !freeFromRow_.empty(); }
    /// Whether a merged cell wants more rows than are there.
    bool isOpen() const { return openUntil_ > table_.rows.size(); }
    /// The layout is about to look at the table, so further rows keep to its columns.
    void settleColumns();
    /// There are no more rows.
    void finish();

private:
    void readCells(pugi::xml_node row, const Format& format, bool isHeader);
    bool placeCell(Cell& cell, pugi::xml_node node, std::size_t from);
    void addRow(Row row);
    bool isTaken(std::size_t column) const {
        return column < freeFromRow_.size() && freeFromRow_[column] > table_.rows.size();
    }

    FoReading& reading_;
    const TableBorders* borders_;
    Format format_;
    Table& table_;
    std::vector<std::size_t> freeFromRow_;  // for each column
    std::size_t openUntil_ = 0;
    bool isSettled_ = false;
};

/// `format` holds inside the table.
Table readTable(FoReading& reading, pugi::xml_node node, const Format& format);

}  // namespace folioport::layout
