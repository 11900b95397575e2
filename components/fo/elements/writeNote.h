#pragma once

#include "components/fo/Writing.h"

namespace folioport::fo {

/// A footnote with its number. Of an endnote only the number: its blocks wait for `writeEndnotes`.
void writeNote(Writing& writing, const document::RtfFootnote& note);
/// Those that wait, under their separator.
void writeEndnotes(Writing& writing);

/// The static contents that stand above the footnotes of a page.
void writeFootnoteSeparators(Writing& writing);

}  // namespace folioport::fo
