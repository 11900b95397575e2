#pragma once

#include <vector>

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Marks that follow each other on one level or upright line.
struct Rule {
    bool isLevel = true;
    double at = 0;    // across its direction
    double from = 0;  // along it
    double to = 0;
    graphics::Box box;
    std::vector<std::uint32_t> marks;
};

/// The rules of all marks that nothing has taken, the level ones first. None on a page with too many.
std::vector<Rule> findRules(const DrawnPage& page);

void take(DrawnPage& page, const Rule& rule);

}  // namespace folioport::docxrenderer
