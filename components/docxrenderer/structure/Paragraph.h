#pragma once

#include <optional>
#include <vector>

#include "components/docxrenderer/structure/ListMark.h"

namespace folioport::docxrenderer {

enum class Alignment { start, centre, end, justified };

struct TabStop {
    double place = 0;  // as read
    bool isAtEnd = false;
    bool hasLeader = false;
};

struct Paragraph {
    std::vector<Line> lines;       // at least one; only the first and the last have tabs
    std::optional<ListMark> mark;  // no longer in the first line's text
    Alignment alignment = Alignment::start;
    std::vector<TabStop> stops;
    bool rightToLeft = false;

    /// Whether its mixed letters have the room that word processors leave by themselves.
    bool partsMixedLetters() const {
        int leaning = 0;
        for (const Line& line : lines) leaning += line.mixedPairs.apart - line.mixedPairs.close;
        return leaning >= 0;
    }
    double size() const { return lines.front().size; }
    /// From one base line to the next; 0 for a single line.
    double pitch() const {
        return lines.size() < 2 ? 0 : (lines.back().baseLine - lines.front().baseLine) / double(lines.size() - 1);
    }
};

}  // namespace folioport::docxrenderer
