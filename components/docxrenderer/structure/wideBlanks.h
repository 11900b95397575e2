#pragma once

#include "components/docxrenderer/text/Line.h"

namespace folioport::docxrenderer {

// Doubled blanks, above all in justified text, leave gaps that a line by itself takes for tabs. Its paragraph knows
// better.

/// Whether its gaps are few and narrow enough to be blanks.
bool isRunningText(const Line& line);

/// Whether the gaps from segment `first` on may be blanks of a text that goes on in the line below; the rows of a
/// table have tabs one below the other.
bool mayRunOn(const Line& line, std::size_t first, const Line& below);

/// Makes one segment of those from `first` on.
void closeGaps(Line& line, std::size_t first);

}  // namespace folioport::docxrenderer
