#pragma once

#include <cstddef>
#include <limits>

#include "components/pdfwriter/page/PageTree.h"

namespace folioport::pdfwriter {

/// The page that a link or a chapter speaks of, which is looked for at the save; by default none. A page that is named
/// by its index may come later. As its height isn't known before, places on it count down from its upper edge.
class PageAddress {
public:
    PageAddress() = default;
    PageAddress(const CPdfPage& page) : page_(&page) {}
    explicit PageAddress(std::size_t index) : index_(index) {}

    /// Null when there is no such page.
    const CPdfPage* find(const PageTree& pages) const {
        return index_ < pages.count() ? &pages.GetPageByIndex(index_) : page_;
    }

    /// A place as the page that was found counts it: up from its lower edge.
    double fromBottom(double y, const CPdfPage& found) const { return page_ ? y : found.GetHeight() - y; }

private:
    const CPdfPage* page_ = nullptr;
    std::size_t index_ = std::numeric_limits<std::size_t>::max();
};

}  // namespace folioport::pdfwriter
