#pragma once

#include "components/docxrenderer/structure/Region.h"

namespace folioport::docxrenderer {

/// These take the lines near the top or the bottom of the page that stand apart from all else out of its region.
std::vector<Line> takeRunningHeads(Region& region, double pageHeight);
/// Also the lines that end below `lowest`.
std::vector<Line> takeRunningFeet(Region& region, double pageHeight, double lowest);

}  // namespace folioport::docxrenderer
