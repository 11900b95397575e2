#pragma once

#include "document/model/RtfDocument.h"

namespace folioport::document {

// Records are complete, but in a file paragraphs and runs inherit from their styles. Writers bridge that with these.

/// The resulting style that a paragraph names, or else the usual one; null when the document has neither.
const RtfParagraphStyle* styleOf(const RtfDocument& document, const RtfParagraphProperty& paragraph);

/// What a resulting style hands down in a file, the document's defaults included. Lists, frames and tab stops stay with
/// the paragraphs, since not every format can take them back.
RtfParagraphProperty inheritedByParagraphs(const RtfDocument& document, const RtfParagraphStyle& style);
RtfCharProperty inheritedByRuns(const RtfDocument& document, const RtfParagraphStyle& style);

/// The record with a value that means "off" for everything that it lacks and would inherit.
RtfParagraphProperty switchingOff(RtfParagraphProperty record, const RtfParagraphProperty& inherited);
RtfCharProperty switchingOff(RtfCharProperty record, const RtfCharProperty& inherited);

}  // namespace folioport::document
