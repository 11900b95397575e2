#include "components/docxrenderer/tables/LevelEdges.h"

#include <algorithm>

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

LevelEdges::LevelEdges(const DrawnPage& page) {
    std::vector<Edge> edges;
    for (const Mark& mark : page.marks) {
        const graphics::Box& box = mark.box;
        if (box.width < threshold::narrowestEdge || mark.use == Mark::paper) continue;
        if (mark.kind == Mark::levelRule) edges.push_back({{box.x, box.right()}, box.centre().y});
        if (mark.kind == Mark::rectangle)
            for (const double at : {box.y, box.bottom()}) edges.push_back({{box.x, box.right()}, at});
    }
    std::ranges::sort(edges, {}, [](const Edge& edge) { return std::pair(edge.at, edge.left); });
    for (const Edge& edge : edges) {  // those of neighbouring cells are one
        if (!edges_.empty() && edge.at == edges_.back().at && edge.left <= edges_.back().right + threshold::ruleGap)
            edges_.back().right = std::max(edges_.back().right, edge.right);
        else
            edges_.push_back(edge);
    }
    if (edges_.size() > threshold::mostRowEdges) edges_.clear();
}

bool LevelEdges::part(const DrawnWords& above, const DrawnWords& next, Extent place) const {
    auto edge = std::ranges::lower_bound(edges_, above.baseLine, {}, &Edge::at);
    const double end = next.baseLine - next.size / 2;
    while (edge != edges_.end() && edge->at <= end && (edge->left > place.left || edge->right < place.right)) ++edge;
    return edge != edges_.end() && edge->at <= end;
}

}  // namespace folioport::docxrenderer
