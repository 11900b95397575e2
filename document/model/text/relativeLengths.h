#pragma once

#include "document/model/RtfDocument.h"

namespace folioport::document {

/// Whether indents are given in characters, or spaces in lines.
bool hasRelativeLengths(const RtfParagraphProperty& property);
/// The record with those in twips, for a paragraph whose first character has the given size; a line is the pitch of the
/// section's grid, where it has one.
RtfParagraphProperty withLengthsInTwips(const RtfDocument& document, RtfParagraphProperty property,
                                        std::int64_t firstHalfPoints, Number gridPitch = {});

}  // namespace folioport::document
