#include "components/xps/drawing/navigation.h"

#include "components/xps/markup/values.h"
#include "platform/text/hasHarmlessScheme.h"
#include "platform/text/utf8.h"

namespace folioport::xps {
namespace {

/// An address inside the package leads to the name after its "#". Empty for one that leads nowhere.
std::string_view linkTargetOf(const Element& element, const Package& package) {
    const std::string_view address = trim(valueOf(element.node, "FixedPage.NavigateUri"));
    const std::string_view part = address.substr(0, address.find('#'));
    if (part.empty() || package.find(element.scope.part, part)) return address.substr(part.size());
    return hasHarmlessScheme(address) ? address : "";
}

}  // namespace

void addNavigation(const Element& element, const Box& bounds, const Context& context) {
    const std::string_view name = valueOf(element.node, "Name");
    if (!name.empty() && context.work.page.linkTargets.contains(name)) {
        context.renderer.ResetTransform();
        context.renderer.AddAnchor(std::string(name), bounds.x, bounds.y);
    }
    const std::string_view target = linkTargetOf(element, context.work.package);
    if (const Box area = bounds.intersection(context.visible); !target.empty() && !area.isEmpty()) {
        context.renderer.ResetTransform();
        context.renderer.AddLink(std::string(target), area.x, area.y, area.width, area.height);
    }
}

}  // namespace folioport::xps
