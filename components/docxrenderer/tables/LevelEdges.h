#pragma once

#include "components/docxrenderer/tables/findDrawnRows.h"

namespace folioport::docxrenderer {

/// Where rules lie, and grounds begin and end. None on a page with too many.
class LevelEdges {
public:
    explicit LevelEdges(const DrawnPage& page);

    /// Whether one runs between two lines, and all along this place.
    bool part(const DrawnWords& above, const DrawnWords& next, Extent place) const;

private:
    struct Edge : Extent {
        double at = 0;
    };

    std::vector<Edge> edges_;  // from the top
};

}  // namespace folioport::docxrenderer
