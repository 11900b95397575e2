#include "components/pdfreader/annotations/links/PdfLinkList.h"

#include "components/pdfreader/annotations/PdfAnnot.h"
#include "components/pdfreader/annotations/annotationsIn.h"

namespace folioport::pdfreader {

PdfLinkList::PdfLinkList(const PdfObject& annotations, std::string_view baseUri) {
    constexpr std::size_t mostText = 16 << 20;
    std::size_t textSize = 0;
    for (const PdfObject& annotation : annotationsIn(annotations)) {
        if (!annotation.dictGet("Subtype").isNameOf("Link")) continue;
        const auto corners = annotation.dictGet("Rect").firstNumbers<4>();
        auto action = LinkAction::fromOwner(annotation, baseUri);
        if (action && (textSize += action->textSize()) > mostText) break;
        if (!corners || !action) continue;
        PdfLink& link = links_.emplace_back(PdfRect::between(*corners), std::move(*action));
        const PdfAnnot drawn(annotation);
        if (drawn.isVisible(false)) link.frame = *drawn.linkBorder();
        link.isPrinted = drawn.isVisible(true);
    }
}

const LinkAction* PdfLinkList::actionAt(double x, double y) const {
    const auto found =
        std::find_if(links_.rbegin(), links_.rend(), [&](const PdfLink& link) { return link.contains(x, y); });
    return found == links_.rend() ? nullptr : &found->action;
}

}  // namespace folioport::pdfreader
