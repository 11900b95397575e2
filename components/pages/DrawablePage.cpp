#include "components/pages/DrawablePage.h"

#include "components/common/failureOf.h"
#include "components/common/requireSuccess.h"
#include "graphics/drawing/RendererBase.h"
#include "graphics/drawing/recording/PagePlayer.h"

namespace folioport::pages {

namespace {

/// A page begins with the initial state, and leaves nothing behind for what is drawn after it.
void resetStateOf(IKwRenderer& target) {
    if (auto* base = dynamic_cast<graphics::RendererBase*>(&target)) base->resetState();
}

}  // namespace

void DrawablePage::draw(IKwRenderer& target, double dpiX, double dpiY, const std::stop_token& stop) const {
    resetStateOf(target);
    const auto failure = common::failureOf([&] {
        target.SetAddParam("DPIX", dpiX);
        target.SetAddParam("DPIY", dpiY);
        target.SetWidth(size.width);
        target.SetHeight(size.height);
        if (tape) return graphics::PagePlayer::play(*tape, target, stop);
        common::requireSuccess(source->DrawPage(number, target, stop), *source, "the page can't be drawn");
    });
    resetStateOf(target);
    if (failure) throw *failure;
}

}  // namespace folioport::pages
