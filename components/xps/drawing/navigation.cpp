/*
 * Gives the renderer an element's anchor and its link, both in page coordinates, which is why the
 * transform is reset before each. An address that leads to a part of the package becomes "#" and
 * an anchor's name, another one is kept if hasHarmlessScheme accepts it, and an empty target means
 * no link.
 */
#include "components/xps/drawing/navigation.h"

#include "components/xps/markup/values.h"
#include "platform/text/hasHarmlessScheme.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"

namespace folioport::xps {
namespace {

/// An address inside the package leads to the name after its "#". Empty for one that leads nowhere.
std::string linkTargetOf(const Element& element, const PageWork& work) {
    const std::string_view address = trim(valueOf(element.node, "FixedPage.NavigateUri"));
    if (address.empty()) return {};
    const std::size_t sign = address.find('#');
    // In "#Top" the sign is at 0, which means the page's own document. Without a sign, substr gets
    // npos and takes the whole address.
    const auto part = sign == 0 ? work.page.document : work.package.find(element.scope.part, address.substr(0, sign));
    if (!part) return std::string(hasHarmlessScheme(address) ? address : "");
    return sign == address.npos ? ""
                                : '#' + work.page.anchors->anchorOf(*part, percentDecoded(address.substr(sign + 1)));
}

}  // namespace

void addNavigation(const Element& element, const Box& bounds, const Context& context) {
    const std::string_view name = valueOf(element.node, "Name");
    const Page& page = context.work.page;
    if (!name.empty() && page.anchors->has(*page.part, name)) {
        context.renderer.ResetTransform();
        context.renderer.AddAnchor(page.anchors->anchorOf(page.document, name), bounds.x, bounds.y);
    }
    const std::string target = linkTargetOf(element, context.work);
    // An element wholly out of sight gets no link, but its anchor above still stands.
    if (const Box area = bounds.intersection(context.visible); !target.empty() && !area.isEmpty()) {
        context.renderer.ResetTransform();
        context.renderer.AddLink(target, area.x, area.y, area.width, area.height);
    }
}

}  // namespace folioport::xps
