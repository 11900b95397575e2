#pragma once

#include "document/model/RtfDocument.h"

namespace folioport::document {

/// Whether indents are given in characters, or spaces in lines.
bool hasRelativeLengths(const RtfParagraphProperty& property);
/// The paragraph's record with those in twips; a line is the pitch of the section's grid, where it has one.
RtfParagraphProperty withLengthsInTwips(const RtfDocument& document, const RtfParagraph& paragraph,
                                        Number gridPitch = {});

}  // namespace folioport::document
