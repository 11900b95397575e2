#pragma once

#include "components/layout/tree/reading/TableReader.h"
#include "platform/xml/XmlWalk.h"

namespace folioport::layout {

/// Reads a table that an XML text has reached, a row or more at a time.
class TableWalk {
public:
    /// Reads the leading rows. `format` holds inside the table, which stays in its place until all is read.
    TableWalk(FoReading& reading, XmlWalk& text, const Format& format, Table& table);

    bool isAtEnd() const { return isAtEnd_; }
    /// Reads a row and all that its merged cells reach into, or comes to the end.
    void readOn();

private:
    bool readRow();
    void readPart();

    XmlWalk& text_;
    TableReader reader_;
    std::optional<Format> group_;  // of the open one
    pugi::xml_document later_;     // footers, and of each body the cells that stand in no row
    bool isAtEnd_ = false;
};

}  // namespace folioport::layout
