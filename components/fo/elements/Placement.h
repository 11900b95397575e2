#pragma once

#include <optional>
#include <string>
#include <vector>

#include "document/model/cells/RtfTableProperty.h"
#include "document/model/drawings/RtfShape.h"
#include "document/model/properties/RtfParagraphProperty.h"

namespace folioport::fo {

/// Where a float lies and how text goes round it. Lengths are twips.
struct Placement {
    /// `text` is the column or the paragraph, `character` the anchor or its line. Start is left or top.
    enum class From { page, margin, text, character, startMargin, endMargin, insideMargin, outsideMargin };
    enum class Alignment { offset, start, centre, end, inside, outside };
    enum class Wrap { none, square, tight, topAndBottom };
    enum class Side { both, left, right, largest };
    struct Position {
        From from = From::text;
        Alignment alignment = Alignment::offset;
        double offset = 0;
        std::optional<double> percent;  // of the reference, in place of the offset
    };
    struct RelativeSize {
        From of = From::page;
        double percent = 0;
    };
    struct Distances {
        double top = 0, right = 0, bottom = 0, left = 0;
    };

    Position horizontal, vertical;
    std::optional<RelativeSize> width, height;  // in place of a drawing's own
    Wrap wrap = Wrap::none;
    Side side = Side::both;
    Distances distances;
    std::vector<double> polygon;  // x, y, x, y … as shares of the float's width and height
    bool behindText = false;
    bool inCell = true;
    bool mayOverlap = true;
    std::int64_t zOrder = 0;
};

Placement placementOf(const document::RtfFrame& frame);
Placement placementOf(const document::RtfShape& shape);
/// Nothing for a table that stands in the flow.
std::optional<Placement> placementOf(const document::RtfTableProperty& table);

/// Between these two stands one drawing.
void beginFloat(std::string& xml, const Placement& placement);
void endFloat(std::string& xml);

/// Between these two stand blocks. `frame` gives their room.
void beginFrame(std::string& xml, const Placement& placement, const document::RtfFrame& frame);
void endFrame(std::string& xml);

}  // namespace folioport::fo
