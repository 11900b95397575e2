#pragma once

#include "components/layout/text/LinePlan.h"

namespace folioport::layout {

/// Adds as many words to the line as the stretch holds. A word that is wider than all of it is broken between its
/// clusters, unless floats have narrowed the stretch: then nothing may be added.
void fillStretch(LinePlan& line, Stretch stretch, bool narrowed, const LineSpace& space, const Settings& settings);

/// An inline drawing that is larger than the paper is scaled down to the margins; 1 for all others.
double shrinkingOf(const Span& span, const LineSpace& space);

}  // namespace folioport::layout
