#pragma once

#include <string>

#include "document/model/cells/RtfTable.h"

namespace folioport::document {

/// A field with its instruction and its result in one piece.
struct RtfField {
    enum ModeCode { Dirty = 1, Edited, Locked, Private };

    Number Mode;
    bool Alternate = false;
    bool ResultOnly = false;  // the result says all: no field is written
    std::string DataField;
    TextItemContainer Instruction;
    TextItemContainer Result;
};

/// A footnote or an endnote at its place in the text.
struct RtfFootnote {
    bool Endnote = false;
    bool HasOwnMark = false;  // the text before the note is its mark, in place of a number
    TextItemContainer Content;
    Shared<RtfCharProperty> Property;  // of the reference mark
};

}  // namespace folioport::document
