#include "components/pdfreader/content/forms/BlendModeFinder.h"

#include <unordered_set>
#include <vector>

#include "components/pdfreader/content/GrState.h"
#include "components/pdfreader/objects/PdfDict.h"

namespace folioport::pdfreader {
namespace {

bool hasBlendingState(const PdfObject& resources) {
    const PdfDict& states = resources.dictGet("ExtGState").asDict();
    for (std::size_t i = 0; i < states.length(); ++i) {
        const auto mode = GrState::blendModeFromObject(states.valueAt(i).dictGet("BM"));
        if (mode && *mode != graphics::BlendNormal) return true;
    }
    return false;
}

void appendInnerResources(const PdfObject& resources, std::vector<const PdfObject*>& list) {
    for (const std::string_view kind : {"XObject", "Pattern", "Font"}) {
        const PdfDict& owners = resources.dictGet(kind).asDict();
        for (std::size_t i = 0; i < owners.length(); ++i) {
            if (const PdfObject& inner = owners.valueAt(i).dictGet("Resources"); inner.isDict()) list.push_back(&inner);
        }
    }
}

}  // namespace

bool BlendModeFinder::namesBlendMode(const PdfObject& resources) {
    if (const auto known = known_.find(resources.identity()); known != known_.end()) return known->second;
    std::unordered_set<const void*> visited;
    for (std::vector<const PdfObject*> open{&resources}; !open.empty();) {
        const PdfObject& next = *open.back();
        open.pop_back();
        const auto known = known_.find(next.identity());
        if (known != known_.end() ? known->second : hasBlendingState(next)) return known_[resources.identity()] = true;
        if (known == known_.end() && visited.insert(next.identity()).second) appendInnerResources(next, open);
    }
    for (const void* plain : visited) known_[plain] = false;
    return false;
}

}  // namespace folioport::pdfreader
