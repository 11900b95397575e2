#pragma once

#include <optional>
#include <span>
#include <vector>

#include "components/docxrenderer/structure/ListMark.h"

namespace folioport::docxrenderer {

/// Which lines are entries of a list without marks, as of names, codes or an address. `below` names the next line under
/// each, if any.
std::vector<bool> findEntries(std::span<const Line> lines, const std::vector<const Line*>& below,
                              const std::vector<std::optional<ListMark>>& marks, Extent reach);

}  // namespace folioport::docxrenderer
