/*
 * Makes clip nodes and keeps one for each hash, so that the same path and rule under the same
 * parent give the same pointer again.
 */
#include "graphics/drawing/ClipBuilder.h"

#include <string_view>

#include "platform/object/Failure.h"

namespace folioport::graphics {
namespace {

constexpr std::size_t mostKnownClipPoints = 1'000'000;

// The steps of the path are left out, so different paths can share a hash; the comparison in
// intersect tells them apart.
std::size_t hashOfClip(const Clip* parent, const Path& path, FillRule rule) {
    const std::string_view points(reinterpret_cast<const char*>(path.points().data()), path.points().size_bytes());
    return std::hash<std::string_view>()(points) + std::hash<const Clip*>()(parent) * 31 + static_cast<int>(rule);
}

}  // namespace

std::shared_ptr<const Clip> ClipBuilder::intersect(const std::shared_ptr<const Clip>& parent, Path path,
                                                   FillRule rule) {
    const std::size_t depth = parent ? parent->depth + 1 : 1;
    if (depth > Clip::maximumDepth) throw Failure(E_INVALIDARG, "too many clips lie inside each other");
    // Runs before the lookup, since clearing the map would invalidate the reference taken below.
    if (knownPoints_ > mostKnownClipPoints) forget();

    auto& known = known_[hashOfClip(parent.get(), path, rule)];
    if (!known || known->parent != parent || known->rule != rule || known->path != path) {
        // The extra one makes clips with empty paths count towards the limit too.
        knownPoints_ += path.points().size() + 1;
        // On a clash of hashes the newer clip takes the place; the older node lives on with its
        // holders.
        known = std::make_shared<const Clip>(Clip{parent, std::move(path), rule, depth});
    }
    return known;
}

void ClipBuilder::forget() {
    known_.clear();
    knownPoints_ = 0;
}

}  // namespace folioport::graphics
