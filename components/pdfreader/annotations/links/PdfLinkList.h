#pragma once

#include <optional>
#include <vector>

#include "components/pdfreader/annotations/AnnotBorderStyle.h"
#include "components/pdfreader/annotations/links/LinkAction.h"
#include "components/pdfreader/document/PdfRect.h"

namespace folioport::pdfreader {

struct PdfLink {
    PdfRect rect;
    LinkAction action;
    std::optional<AnnotBorderStyle> frame;  // none when it is hidden
    bool isPrinted = false;

    bool contains(double x, double y) const { return rect.x1 <= x && x <= rect.x2 && rect.y1 <= y && y <= rect.y2; }
};

/// The links of a page that have a rectangle and a valid action.
class PdfLinkList {
public:
    /// From the page's "Annots".
    explicit PdfLinkList(const PdfObject& annotations, std::string_view baseUri = {});

    /// That of the last link at this point; null without one.
    const LinkAction* actionAt(double x, double y) const;
    bool anyAt(double x, double y) const { return actionAt(x, y) != nullptr; }

    std::size_t count() const { return links_.size(); }
    auto begin() const { return links_.begin(); }
    auto end() const { return links_.end(); }

private:
    std::vector<PdfLink> links_;
};

}  // namespace folioport::pdfreader
