#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "components/pdfwriter/page/CPdfPage.h"

namespace folioport::pdfwriter {

/// A node of the page tree.
struct CPdfPages {
    Reference reference;
    CPdfPages* parent = nullptr;
    std::vector<Reference> kids;
    std::size_t count = 0;  // of the pages below it
};

/// The pages of a document. Only the current one keeps its content in memory: a page that is left is sealed.
class PageTree {
public:
    using AnnotationsOf = std::function<CPdfArray(const CPdfPage&)>;

    explicit PageTree(CPdfXref& objects);

    /// At the end of the current node; it becomes the current page.
    CPdfPage& AddNewPage();
    /// Before `target`; the current page stays.
    CPdfPage& InsertPage(const CPdfPage& target);

    std::size_t count() const { return leaves_.size(); }
    /// Throws invalidPageIndex.
    CPdfPage& GetPageByIndex(std::size_t index) const;
    /// Throws invalidPage when there is none.
    CPdfPage& GetCurrentPage() const;
    /// -1 without a page.
    std::int32_t GetCurrentPageIndex() const { return currentPage_; }
    void SetCurrentPage(std::size_t index);

    /// Before the first page: puts the pages into nodes of at most `limit`; 0 is no limit.
    void SetPagesConfiguration(std::size_t limit);
    /// A node below `parent`, which becomes the current one.
    CPdfPages& AddPagesTo(CPdfPages& parent);
    CPdfPages& GetCurrentPages() const { return *currentNode_; }
    void SetCurrentPages(CPdfPages& node);

    /// Answers the root.
    Reference write(FileWriter& file, const AnnotationsOf& annotationsOf) const;

private:
    struct Leaf {
        std::unique_ptr<CPdfPage> page;
        CPdfPages* parent;
    };

    Leaf newLeaf(CPdfPages& parent);
    void sealCurrentPage();

    CPdfXref& objects_;
    std::deque<CPdfPages> nodes_;  // the root first
    std::vector<Leaf> leaves_;
    CPdfPages* currentNode_;
    std::int32_t currentPage_ = -1;
    std::size_t nodeLimit_ = 0;
};

}  // namespace folioport::pdfwriter
