#pragma once

#include <cstdint>

#include "document/model/cells/CellConditionFlags.h"

namespace folioport::document {

struct DocxReading;
struct RtfSectionProperty;
struct TableFormat;
class FieldMarks;
class OOXRelsReader;

/// Where an element stands: what readers of text, tables and drawings get beside the element itself.
struct OOXReaderParameter {
    /// Tables, text boxes, groups, links and equations in one another; a deeper cell or box has only its text.
    static constexpr int deepestNesting = 200;

    DocxReading& reading;
    const OOXRelsReader& relationships;           // of the part
    FieldMarks* fields = nullptr;                 // of the story or cell
    const RtfSectionProperty* section = nullptr;  // none in notes
    std::int64_t textWidth = 0;                   // twips
    int nesting = 0;
    bool hasNotes = false;  // notes, headers and footers have none of their own

    /// Of the cell round the text.
    const TableFormat* table = nullptr;
    CellConditionFlags conditions;
    int tableDepth = 0;

    bool isTooDeep() const { return nesting > deepestNesting; }
    OOXReaderParameter deeper() const {
        OOXReaderParameter inner = *this;
        ++inner.nesting;
        return inner;
    }
    /// For a story of its own inside the text.
    OOXReaderParameter outsideTables() const {
        OOXReaderParameter inner = deeper();
        inner.table = nullptr;
        inner.conditions = {};
        inner.tableDepth = 0;
        return inner;
    }
};

}  // namespace folioport::document
