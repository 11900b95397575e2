/*
 * Flattens the page tree into a numbered list of pages, and finds page numbers and named
 * destinations. The constructor walks the tree at once, while the map of page numbers and that of
 * names are built when first needed. Objects are told apart by their identity, which is how
 * repeated nodes and loops are noticed in both kinds of tree.
 */
#include "components/pdfreader/document/PdfCatalog.h"

#include "components/pdfreader/file/XrefTable.h"
#include "components/pdfreader/objects/PdfArray.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {
namespace {

constexpr int deepestCatalogTree = 500;
constexpr std::size_t largestMetadata = 64 << 20;

// A node without the type Page still counts as one if it has no array of Kids but has Contents or
// a MediaBox.
bool isPageNode(const PdfObject& node) {
    if (node.isDictOfType("Page")) return true;
    return !node.dictGet("Kids").isArray() &&
           !(node.dictGetRaw("Contents").isNull() && node.dictGetRaw("MediaBox").isNull());
}

}  // namespace

/// What has been seen of the page tree. Pages and lists may stand there several times, such as the page of conditions
/// behind each letter, but a few bytes must not multiply without end.
class PdfCatalog::TreeWalk {
public:
    // The first sight of an object is free, and each repeat costs 1 plus its size. With 50 objects
    // seen, a list of 99 kids costs 100 at each repeat, so 100 repeats pass (10,000 of 10,050) and
    // the next is refused.
    bool mayTake(const PdfObject& object, std::size_t size = 0) {
        constexpr std::size_t mostRepeats = 10'000;  // beside one for each object that stands there
        if (seen_.insert(object.identity()).second) return true;
        repeats_ += 1 + size;
        return repeats_ <= mostRepeats + seen_.size();
    }
    /// False when the list is part of itself.
    bool open(const PdfObject& kids) { return open_.insert(kids.identity()).second; }
    // Only lists on the path from the root are open, so after this the same list may stand again
    // under another node.
    void close(const PdfObject& kids) { open_.erase(kids.identity()); }

private:
    Visited seen_, open_;
    std::size_t repeats_ = 0;
};

PdfCatalog::PdfCatalog(const XrefTable& xref) : xref_(xref), root_(xref.root()) {
    TreeWalk walk;
    walkPageTree(root_.dictGet("Pages"), nullptr, 0, walk);
}

void PdfCatalog::walkPageTree(const PdfObject& node, const PageAttributes* parent, int depth, TreeWalk& walk) {
    if (!node.isDict() || depth > deepestCatalogTree) return;
    if (isPageNode(node)) {
        if (walk.mayTake(node)) pages_.emplace_back(pageCount() + 1, PageAttributes(parent, node));
        return;
    }
    const PdfObject& kids = node.dictGet("Kids");
    // The call of open comes last, so a list that mayTake refuses isn't left open without a close.
    if (!kids.isArray() || !walk.mayTake(kids, kids.arrayLength()) || !walk.open(kids)) return;
    // The kids keep a pointer to these attributes, so they must not move as more are added; a
    // deque grows at its end without moving its elements.
    const PageAttributes& attributes = innerNodes_.emplace_back(parent, node);
    for (const PdfObject& kid : kids.asArray().elements()) walkPageTree(kid, &attributes, depth + 1, walk);
    walk.close(kids);
}

int PdfCatalog::pageNumberOf(PdfRef ref) const {
    const auto& numbers = pageNumbers_.get([this] {
        auto made = std::make_unique<std::unordered_map<const void*, int>>();
        // If a page stands in the tree several times, emplace keeps the first number: as pages 3
        // and 7 it is found as 3.
        for (const PdfPage& page : pages_) made->emplace(page.attributes().node().identity(), page.number());
        return made;
    });
    const auto found = numbers.find(xref_.fetch(ref).identity());
    return found == numbers.end() ? 0 : found->second;
}

std::optional<std::string> PdfCatalog::loadMetadata() const {
    const PdfObject& metadata = root_.dictGet("Metadata");
    return metadata.isStream() ? std::optional(metadata.openStream()->readAll(largestMetadata)) : std::nullopt;
}

const PdfObject& PdfCatalog::destinationArray(std::string_view name) const {
    const PdfObject* destination = &root_.dictGet("Dests").dictGet(name);
    // The Dests dictionary of the root goes first; the name tree is read only when the name isn't
    // there.
    if (destination->isNull()) {
        const Names& names = destinations_.get([this] {
            auto made = std::make_unique<Names>();
            Visited visited;
            readNameTree(root_.dictGet("Names").dictGet("Dests"), 0, visited, *made);
            return made;
        });
        // The map points to raw elements, and only the one asked for is resolved.
        if (const auto found = names.find(name); found != names.end()) destination = &found->second->resolve(&xref_);
    }
    // A destination may also be a dictionary that holds its array under D.
    if (destination->isDict()) destination = &destination->dictGet("D");
    return destination->isArray() ? *destination : PdfObject::null();
}

void PdfCatalog::readNameTree(const PdfObject& node, int depth, Visited& visited, Names& names) {
    const PdfObject& pairs = node.dictGet("Names");
    const PdfObject& list = pairs.isArray() ? pairs : node.dictGet("Kids");
    // The set is shared by the whole walk, so each list is read once, which also ends loops.
    if (depth > deepestCatalogTree || !visited.insert(list.identity()).second) return;
    if (!pairs.isArray()) {
        for (const PdfObject& kid : list.asArray().elements()) readNameTree(kid, depth + 1, visited, names);
    }
    // Names and values alternate, and a last name without a value is dropped: 5 elements give 2
    // pairs. Of equal names the first one stays.
    for (std::size_t i = 0; i + 1 < pairs.arrayLength(); i += 2) {
        const PdfObject& key = pairs.arrayElement(i);
        if (key.isString()) names.emplace(key.asString(), &pairs.arrayElementRaw(i + 1));
    }
}

}  // namespace folioport::pdfreader
