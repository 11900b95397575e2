#pragma once

#include <string>

#include "components/fo/Attributes.h"
#include "components/fo/NoteNumbers.h"
#include "components/fo/TextAttributes.h"

namespace folioport::fo {

/// What the writers of all elements of one document share.
struct Writing {
    explicit Writing(const document::RtfDocument& source) : document(source), textAttributes(source) {}

    Attributes tag(std::string_view name) { return startTag(xml, name); }

    const document::RtfDocument& document;
    std::string xml;  // the one sink
    TextAttributes textAttributes;
    document::Number gridPitch;  // of the section; unset without a grid of lines

    NoteNumbers noteNumbers;
    std::string noteNumber;  // the markup for the mark inside the note that is being written
    std::string endnotes;    // blocks that wait for the end of the text
};

}  // namespace folioport::fo
