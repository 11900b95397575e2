#pragma once

#include <vector>

#include "components/docxrenderer/text/lines/Cluster.h"

namespace folioport::docxrenderer {

/// Takes clusters as they stand from the left. Those that are read from the right are marked so, and their brackets
/// open before they close.
void putInLogicalOrder(std::vector<Cluster>& clusters, bool lineIsRightToLeft);

}  // namespace folioport::docxrenderer
