/*
 * Searches resources, and those nested in their forms, patterns and fonts, for a graphics state
 * that blends. The search keeps its own stack instead of recursing, so deep nesting can't exhaust
 * the call stack. Answers are remembered by the identity of the dictionary and cut later searches
 * short.
 */
#include "components/pdfreader/content/forms/BlendModeFinder.h"

#include <set>
#include <unordered_set>
#include <vector>

#include "components/pdfreader/content/GrState.h"
#include "components/pdfreader/objects/PdfDict.h"

namespace folioport::pdfreader {
namespace {

/// The dictionaries of named resources that a search has read; many forms may share one.
class ResourceReader {
public:
    /// Empty for one that was read before.
    const PdfDict& unread(const PdfObject& resources, std::string_view kind) {
        const PdfObject& named = resources.dictGet(kind);
        return (read_.emplace(named.identity(), kind).second ? named : PdfObject::null()).asDict();
    }

private:
    // The kinds are only views, so callers must pass text that outlives the reader, such as
    // literals.
    std::set<std::pair<const void*, std::string_view>> read_;
};

bool hasBlendingState(const PdfObject& resources, ResourceReader& reader, BlendModeFinder::Finds finds) {
    const PdfDict& states = reader.unread(resources, "ExtGState");
    for (std::size_t i = 0; i < states.length(); ++i) {
        // A mask that is switched off is given as a name, not as a dictionary.
        const bool masks = states.valueAt(i).dictGet("SMask").isDict();
        if (masks && finds == BlendModeFinder::Finds::blendModesAndSoftMasks) return true;
        const auto mode = GrState::blendModeFromObject(states.valueAt(i).dictGet("BM"));
        if (mode && *mode != graphics::BlendNormal) return true;
    }
    return false;
}

void appendInnerResources(const PdfObject& resources, ResourceReader& reader, std::vector<const PdfObject*>& list) {
    for (const std::string_view kind : {"XObject", "Pattern", "Font"}) {
        const PdfDict& owners = reader.unread(resources, kind);
        for (std::size_t i = 0; i < owners.length(); ++i) {
            if (const PdfObject& inner = owners.valueAt(i).dictGet("Resources"); inner.isDict()) list.push_back(&inner);
        }
    }
}

}  // namespace

bool BlendModeFinder::namesOne(const PdfObject& resources) {
    if (const auto known = known_.find(resources.identity()); known != known_.end()) return known->second;
    std::unordered_set<const void*> visited;
    ResourceReader reader;
    for (std::vector<const PdfObject*> open{&resources}; !open.empty();) {
        const PdfObject& next = *open.back();
        open.pop_back();
        const auto known = known_.find(next.identity());
        // Only the resources asked about are marked: others visited on the way may lie beside the
        // find and not contain it.
        if (known != known_.end() ? known->second : hasBlendingState(next, reader, finds_))
            return known_[resources.identity()] = true;
        // `visited` ends the walk where resources lead back to themselves.
        if (known == known_.end() && visited.insert(next.identity()).second) appendInnerResources(next, reader, open);
    }
    // The search ran to its end, so whatever can be reached from any visited dictionary is plain
    // too.
    for (const void* plain : visited) known_[plain] = false;
    return false;
}

}  // namespace folioport::pdfreader
