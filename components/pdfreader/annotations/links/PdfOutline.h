#pragma once

#include <vector>

#include "components/pdfreader/annotations/links/LinkAction.h"

namespace folioport::pdfreader {

struct PdfOutlineItem {
    std::string title;  // UTF-8
    std::optional<LinkAction> action;
    bool startsOpen = false;
    std::vector<PdfOutlineItem> children;
};

/// The bookmarks of a document. All are read at once, so threads can share them; each comes once, whatever rings the
/// file has.
class PdfOutline {
public:
    /// From the catalog's "Outlines", which may be missing.
    explicit PdfOutline(const PdfObject& outlines);

    const std::vector<PdfOutlineItem>& items() const { return items_; }

private:
    std::vector<PdfOutlineItem> items_;
};

}  // namespace folioport::pdfreader
