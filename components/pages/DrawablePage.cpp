#include "components/pages/DrawablePage.h"

#include "components/common/failureOf.h"
#include "components/common/requireSuccess.h"
#include "graphics/drawing/RendererBase.h"
#include "graphics/drawing/recording/PagePlayer.h"

namespace folioport::pages {

void DrawablePage::draw(IKwRenderer& target, double dpiX, double dpiY, const std::stop_token& stop) const {
    auto* const base = dynamic_cast<graphics::RendererBase*>(&target);
    // A page begins with the initial state, and leaves nothing behind for what is drawn after it.
    const auto resetState = [&](const std::stop_token& untilReset) {
        if (base) base->resetState(untilReset);
    };
    resetState(stop);
    const auto failure = common::failureOf([&] {
        target.SetAddParam("DPIX", dpiX);
        target.SetAddParam("DPIY", dpiY);
        target.SetWidth(size.width);
        target.SetHeight(size.height);
        if (tape) {
            graphics::PagePlayer::play(*tape, target, stop);
        } else {
            common::requireSuccess(source->DrawPage(number, target, stop), *source, "the page can't be drawn");
        }
        if (base && base->ranOutOfMemory()) throw std::bad_alloc();
        if (stop.stop_requested()) throw Cancelled();
    });
    resetState({});
    if (failure) throw *failure;
}

}  // namespace folioport::pages
