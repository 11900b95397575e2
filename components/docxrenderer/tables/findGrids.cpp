#include "components/docxrenderer/tables/findGrids.h"

#include "components/docxrenderer/page/BoxIndex.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

BoxIndex indexOfRules(std::span<const Rule> rules, bool areLevel) {
    std::vector<BoxIndex::Entry> entries;
    for (std::uint32_t number = 0; number < rules.size(); ++number) {
        if (rules[number].isLevel == areLevel) entries.push_back({rules[number].box, number});
    }
    return BoxIndex(std::move(entries));
}

}  // namespace

std::vector<Grid> findGrids(std::span<const Rule> rules) {
    const BoxIndex level = indexOfRules(rules, true), upright = indexOfRules(rules, false);
    std::vector<bool> isReached(rules.size());
    std::vector<Grid> grids;
    for (std::size_t first = 0; first < rules.size(); ++first) {
        if (isReached[first]) continue;
        isReached[first] = true;
        Grid grid{{&rules[first]}, rules[first].box};
        for (std::size_t next = 0; next < grid.rules.size(); ++next) {
            const Rule& rule = *grid.rules[next];
            grid.box = grid.box.joined(rule.box);
            for (const std::uint32_t other :
                 (rule.isLevel ? upright : level).touching(rule.box.grown(threshold::ruleGap))) {
                if (!isReached[other]) grid.rules.push_back(&rules[other]);
                isReached[other] = true;
            }
        }
        if (grid.rules.size() > 1) grids.push_back(std::move(grid));
    }
    std::ranges::stable_sort(grids, {}, [](const Grid& grid) { return grid.box.area(); });
    return grids;
}

}  // namespace folioport::docxrenderer
