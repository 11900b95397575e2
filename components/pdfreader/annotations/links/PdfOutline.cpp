#include "components/pdfreader/annotations/links/PdfOutline.h"

#include <unordered_set>

#include "components/pdfreader/objects/textString.h"

namespace folioport::pdfreader {

namespace {

constexpr int maximumOutlineDepth = 500;

/// The chain from the parent's "First" to its "Last".
std::vector<PdfOutlineItem> readSiblings(const PdfObject& parent, int depth, std::unordered_set<const void*>& visited) {
    std::vector<PdfOutlineItem> items;
    if (depth == maximumOutlineDepth) return items;
    const PdfObject* previous = &parent;
    for (std::string_view key = "First"; previous->dictGetRaw(key).isRef(); key = "Next") {
        const PdfObject& item = previous->dictGet(key);
        if (!item.isDict() || !visited.insert(item.identity()).second) break;
        items.push_back({decodeTextString(item.dictGet("Title").asString()), LinkAction::fromOwner(item),
                         item.dictGet("Count").asInt() > 0, readSiblings(item, depth + 1, visited)});
        if (item.identity() == parent.dictGet("Last").identity()) break;
        previous = &item;
    }
    return items;
}

}  // namespace

PdfOutline::PdfOutline(const PdfObject& outlines) {
    std::unordered_set<const void*> visited{outlines.identity()};
    items_ = readSiblings(outlines, 0, visited);
}

}  // namespace folioport::pdfreader
