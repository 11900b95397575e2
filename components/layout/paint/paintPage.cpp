#include "components/layout/paint/paintPage.h"

#include "components/layout/paint/paintRule.h"
#include "components/layout/paint/paintStory.h"

namespace folioport::layout {

void paintPage(const PageBoxes& page, IKwRenderer& renderer) {
    const graphics::Box paper = inMillimetres(Rect{0, 0, page.width, page.height});
    requireDrawn(renderer.NewPage(), renderer);
    requireDrawn(renderer.SetWidth(paper.width), renderer);
    requireDrawn(renderer.SetHeight(paper.height), renderer);
    if (page.color) fillBox(paper, *page.color, renderer);
    for (const Boxes* layer : {&page.behind, &page.headerAndFooter, &page.body, &page.inFront}) {
        paintStory(*layer, 0, 0, renderer);
    }
    const HRESULT ended = renderer.EndCommand(IKwRenderer::page);
    if (renderer.Type() == IKwRenderer::recorder) requireDrawn(ended, renderer);
}

}  // namespace folioport::layout
