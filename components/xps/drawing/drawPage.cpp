/*
 * Turns one page's markup into renderer commands: the page size first, then the navigation, the
 * contents and the page's end command. A root that is no FixedPage fails before the renderer gets
 * any of them. One Context takes the scale from page units to millimetres to both drawing steps,
 * and its PageWork gathers the load that is the result.
 */
#include "components/xps/drawing/drawPage.h"

#include "components/xps/drawing/drawElement.h"
#include "components/xps/drawing/navigation.h"
#include "platform/object/Failure.h"

namespace folioport::xps {

double drawPage(const Page& page, Package& package, IKwRenderer& renderer, std::stop_token stop) {
    if (!page.part) throw Failure(errorFileFormat, "it is missing in the package");
    const auto markup = package.markup(*page.part);
    PageWork work{page, package, Workload(std::move(stop))};
    const Element fixedPage{markup->root(), {*page.part, &work.load}};
    if (!fixedPage.is("FixedPage")) throw Failure(errorFileFormat, *page.part + " is no page");

    renderer.SetWidth(page.size.width);
    renderer.SetHeight(page.size.height);
    const Box paper{0, 0, page.size.width, page.size.height};
    const Context context(renderer, work, paper, Matrix::scaling(millimetresPerUnit, millimetresPerUnit));
    addNavigation(fixedPage, paper, context);
    drawFixedPage(fixedPage, context);
    // The contents may leave a transform of their own set, so it is cleared before the page ends.
    renderer.ResetTransform();
    renderer.EndCommand(IKwRenderer::page);
    return work.load.sum();
}

}  // namespace folioport::xps
