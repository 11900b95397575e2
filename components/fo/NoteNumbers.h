#pragma once

#include <string>

#include "document/model/RtfDocument.h"

namespace folioport::fo {

/// Counts footnotes and endnotes as their sections say.
class NoteNumbers {
public:
    void beginSection(const document::RtfDocumentProperty& settings, const document::RtfSectionProperty& section);

    /// The markup of a note's number: its text, or an element where only the layout can count. Empty for a note that
    /// has a mark of its own.
    std::string next(const document::RtfFootnote& note);

private:
    struct Counter {
        document::Number format;
        document::Number next;
    };

    Counter footnotes_, endnotes_;
    bool restartsOnEachPage_ = false;
};

}  // namespace folioport::fo
