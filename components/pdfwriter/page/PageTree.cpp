/*
 * Keeps the pages of a document in reading order and, beside that, the tree of nodes they hang
 * from. leaves_ gives the order and the index of a page, while each node's kids give the structure
 * in the file; adding or inserting a page has to change both. Nodes live in a deque because pages
 * and child nodes point to them, and growth at its end doesn't move them.
 */
#include "components/pdfwriter/page/PageTree.h"

#include <algorithm>

#include "components/pdfwriter/file/FileWriter.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::size_t largestNodeLimit = 8191;

}  // namespace

PageTree::PageTree(CPdfXref& objects)
    : objects_(objects), nodes_{CPdfPages{objects.reserve()}}, currentNode_(&nodes_.front()) {}

CPdfPage& PageTree::AddNewPage() {
    sealCurrentPage();
    // A full node is followed by a new one below the root: with a limit of 2, the third page opens
    // the second node.
    if (nodeLimit_ > 0 && currentNode_->kids.size() >= nodeLimit_) AddPagesTo(nodes_.front());
    CPdfPage& page = *leaves_.emplace_back(newLeaf(*currentNode_)).page;
    currentNode_->kids.push_back(page.reference());
    currentPage_ = leaves_.size() - 1;
    return page;
}

CPdfPage& PageTree::InsertPage(const CPdfPage& target) {
    const auto place = std::ranges::find_if(leaves_, [&](const Leaf& leaf) { return leaf.page.get() == &target; });
    require(place != leaves_.end(), CPdfError::invalidPage);
    // The new page shifts all from `target` on by one. If page 3 is current and the target has
    // index 1, the current index becomes 4 and still means the same page.
    if (place - leaves_.begin() <= currentPage_) ++currentPage_;
    const auto& [page, parent] = *leaves_.insert(place, newLeaf(*place->parent));
    parent->kids.insert(std::ranges::find(parent->kids, target.reference()), page->reference());
    return *page;
}

CPdfPage& PageTree::GetPageByIndex(std::size_t index) const {
    require(index < count(), CPdfError::invalidPageIndex);
    return *leaves_[index].page;
}

CPdfPage& PageTree::GetCurrentPage() const {
    require(currentPage_ >= 0, CPdfError::invalidPage);
    return *leaves_[currentPage_].page;
}

void PageTree::SetCurrentPage(std::size_t index) {
    // Choosing the current page again doesn't seal it, which would split its content for nothing.
    if (&GetPageByIndex(index) != &GetCurrentPage()) sealCurrentPage();
    currentPage_ = index;
}

void PageTree::SetPagesConfiguration(std::size_t limit) {
    require(limit <= largestNodeLimit, CPdfError::invalidParameter);
    require(leaves_.empty(), CPdfError::invalidDocumentState);
    // Leaves the root to hold nodes, so that the next ones can be added beside this one.
    if (!currentNode_->parent) AddPagesTo(*currentNode_);
    nodeLimit_ = limit;
}

CPdfPages& PageTree::AddPagesTo(CPdfPages& parent) {
    // Called first for its check: a parent from another tree is refused before a reference is
    // reserved.
    SetCurrentPages(parent);
    currentNode_ = &nodes_.emplace_back(CPdfPages{objects_.reserve(), &parent});
    parent.kids.push_back(currentNode_->reference);
    return *currentNode_;
}

void PageTree::SetCurrentPages(CPdfPages& node) {
    const CPdfPages* root = &node;
    while (root->parent) root = root->parent;
    require(root == &nodes_.front(), CPdfError::invalidPages);
    currentNode_ = &node;
}

Reference PageTree::write(FileWriter& file, const AnnotationsOf& annotationsOf) const {
    // Pages name their parents before these are written, which works because each node reserved
    // its reference when it was made.
    for (const auto& [page, parent] : leaves_) page->write(file, parent->reference, annotationsOf(*page));
    for (const CPdfPages& node : nodes_) {
        CPdfDict dictionary{{"Type", Name{"Pages"}}, {"Count", node.count}};
        dictionary.Add("Kids", CPdfArray(node.kids.begin(), node.kids.end()));
        if (node.parent) dictionary.Add("Parent", node.parent->reference);
        file.write(node.reference, std::move(dictionary));
    }
    return nodes_.front().reference;
}

PageTree::Leaf PageTree::newLeaf(CPdfPages& parent) {
    Leaf leaf{std::make_unique<CPdfPage>(objects_), &parent};
    // Count covers all pages below a node, not just its kids, so each ancestor up to the root goes
    // up by one.
    for (CPdfPages* node = &parent; node; node = node->parent) ++node->count;
    return leaf;
}

void PageTree::sealCurrentPage() {
    if (currentPage_ >= 0) GetCurrentPage().seal();
}

}  // namespace folioport::pdfwriter
