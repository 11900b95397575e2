#include "components/docxrenderer/tables/GridLines.h"

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

bool follows(const Rule& rule, double start, double end) {
    const double slack = std::min(threshold::sameGridLine, (end - start) / 2);
    return rule.from <= start + slack && end - slack <= rule.to;
}

/// That of the mark which lies on top at this place along the rule.
Border borderAt(const DrawnPage& page, const Rule& rule, double place) {
    const auto rank = [&](std::uint32_t number) {
        const graphics::Box& box = page.marks[number].box;
        const bool isThere =
            rule.isLevel ? box.x <= place && place <= box.right() : box.y <= place && place <= box.bottom();
        return std::pair(isThere, number);
    };
    const Mark& mark = page.marks[std::ranges::max(rule.marks, {}, rank)];
    return {rule.isLevel ? mark.box.height : mark.box.width, *mark.color};
}

}  // namespace

GridLines::GridLines(const Grid& grid, bool areLevel) : areLevel_(areLevel) {
    std::vector<double> ruled;
    double first = std::numeric_limits<double>::max(), last = 0;
    for (const Rule* rule : grid.rules) {
        if (rule->isLevel == areLevel) {
            ruled.push_back(rule->at);
        } else {
            first = std::min(first, rule->from);
            last = std::max(last, rule->to);
        }
    }
    std::ranges::sort(ruled);

    // The ends of the crossing rules close an open side.
    if (ruled.front() - first > threshold::sameGridLine) places_.push_back(first);
    for (const double place : ruled) {
        if (places_.empty() || place - places_.back() > threshold::sameGridLine) places_.push_back(place);
    }
    if (last - ruled.back() > threshold::sameGridLine) places_.push_back(last);
}

std::vector<const Rule*> GridLines::findBorders(const DrawnPage& page, const Grid& grid, const GridLines& crossing) {
    edgeCount_ = crossing.gapCount();
    borders_.assign(places_.size() * edgeCount_, {});
    std::vector<const Rule*> used;
    for (const Rule* rule : grid.rules) {
        if (rule->isLevel != areLevel_) continue;
        const std::size_t line = nearestLine(rule->at), endEdge = crossing.nearestLine(rule->to);
        for (std::size_t edge = crossing.nearestLine(rule->from); edge < endEdge; ++edge) {
            const double start = crossing.places_[edge], end = crossing.places_[edge + 1];
            if (!follows(*rule, start, end)) continue;
            borders_[line * edgeCount_ + edge] = borderAt(page, *rule, (start + end) / 2);
            if (used.empty() || used.back() != rule) used.push_back(rule);
        }
    }
    return used;
}

std::size_t GridLines::nearestLine(double place) const {
    const std::size_t next = std::ranges::lower_bound(places_, place) - places_.begin();
    if (next == places_.size() || (next > 0 && place - places_[next - 1] < places_[next] - place)) return next - 1;
    return next;
}

}  // namespace folioport::docxrenderer
