#pragma once

#include <span>

#include "components/docxrenderer/tables/findRules.h"

namespace folioport::docxrenderer {

/// Level and upright rules that touch each other.
struct Grid {
    std::vector<const Rule*> rules;
    graphics::Box box;
};

/// The smallest first, so that a grid comes before those around it.
std::vector<Grid> findGrids(std::span<const Rule> rules);

}  // namespace folioport::docxrenderer
