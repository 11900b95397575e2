#pragma once

#include <cstdint>
#include <deque>
#include <string_view>

#include "components/pdfwriter/navigation/CPdfDestination.h"

namespace folioport::pdfwriter {

/// An item of the outline, open at first.
class CPdfOutline {
public:
    /// The destination counts as it is at the save; when its page doesn't exist, the item leads nowhere.
    void SetDest(const CPdfDestination& destination) { destination_ = &destination; }
    void SetOpened(bool opened) { opened_ = opened; }

private:
    friend class OutlineTree;

    String title_;
    const CPdfDestination* destination_ = nullptr;
    bool opened_ = true;
    // Places in the tree's list, where the root is 0. That is nobody's child or sibling, and so also stands for none.
    std::uint32_t index_ = 0, parent_ = 0, first_ = 0, last_ = 0, previous_ = 0, next_ = 0;
};

/// The table of contents that a viewer shows beside the pages.
class OutlineTree {
public:
    /// The last child of `parent`; without one the last item of the top level.
    CPdfOutline& CreateNewOutline(CPdfOutline* parent, std::string_view title);

    /// Answers the root; none without items.
    Reference write(FileWriter& file, const PageTree& pages) const;

private:
    /// For each item, how many of its descendants are seen when it is open.
    std::vector<std::int32_t> visibleCounts() const;

    std::deque<CPdfOutline> items_{1};  // in the order of their making
};

}  // namespace folioport::pdfwriter
