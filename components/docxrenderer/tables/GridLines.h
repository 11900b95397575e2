#pragma once

#include "components/docxrenderer/tables/Table.h"
#include "components/docxrenderer/tables/findGrids.h"

namespace folioport::docxrenderer {

/// The level or the upright lines of a grid. The lines of the other direction cut each into edges.
class GridLines {
public:
    GridLines(const Grid& grid, bool areLevel);
    GridLines(std::vector<double> places, bool areLevel) : areLevel_(areLevel), places_(std::move(places)) {}

    /// Gives a border to each edge that a rule follows from end to end, and answers those rules.
    std::vector<const Rule*> findBorders(const DrawnPage& page, const Grid& grid, const GridLines& crossing);

    const std::vector<double>& places() const { return places_; }
    std::size_t gapCount() const { return places_.size() - 1; }
    const Border& border(std::size_t line, std::size_t edge) const { return borders_[line * edgeCount_ + edge]; }
    bool isRuled(std::size_t line, std::size_t edge) const { return border(line, edge).width > 0; }

private:
    std::size_t nearestLine(double place) const;

    bool areLevel_;
    std::vector<double> places_;  // ascending, at least one
    std::size_t edgeCount_ = 0;   // of each line
    std::vector<Border> borders_;
};

}  // namespace folioport::docxrenderer
