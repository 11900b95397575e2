#include "components/rtf/reader/destinations/ParagraphReader.h"

namespace folioport::rtf {

// The group inherits that it lies in a table. A story begins outside of all tables; in a part of the text, what says
// that it is in the same cell makes no table.
void ParagraphReader::enterReader() {
    RtfReader::ReaderState& state = reader_.state();
    if (!state.paragraph->InTable.isOn()) return;
    if (kind_ != Story) {
        builder_.setNestingLimit(state.paragraph->TableDepth.value_or(1));
        return;
    }
    state.paragraph.edit().InTable = {};
    state.paragraph.edit().TableDepth = {};
    state.row = {};
    state.cell = {};
}

}  // namespace folioport::rtf
