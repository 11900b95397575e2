#include "components/pages/DrawablePage.h"

#include "components/common/failureOf.h"
#include "components/common/requireSuccess.h"
#include "graphics/drawing/RendererBase.h"
#include "graphics/drawing/WorkOfThread.h"
#include "graphics/drawing/geometry.h"
#include "graphics/drawing/recording/PagePlayer.h"

namespace folioport::pages {
namespace {

/// A painter fills the page's pixels at first, and whoever wants them packs them at last.
double costOfPixels(const PageSize& size, double dpiX, double dpiY) {
    constexpr double costOfPixel = 8;  // nanoseconds
    const auto pixels = [](double length, double dpi) { return length / graphics::millimetresPerInch * dpi; };
    return costOfPixel * pixels(size.width, dpiX) * pixels(size.height, dpiY);
}

}  // namespace

void DrawablePage::draw(IKwRenderer& target, double dpiX, double dpiY, const std::stop_token& stop,
                        const std::function<void(double)>& hear) const {
    constexpr double mostWork = 10e9;  // nanoseconds
    std::stop_source end;              // also for work that is too much
    const std::stop_callback relay(stop, [&] { end.request_stop(); });
    graphics::Workload work;
    work.restart(mostWork, "it is too complex", [=](double done) {
        const auto failure = common::failureOf([&] {
            if (done <= mostWork) hear(done);
        });
        if (failure || done > mostWork) end.request_stop();
        if (failure) throw *failure;
    });

    auto* const base = dynamic_cast<graphics::RendererBase*>(&target);
    // A page begins with the initial state, and leaves nothing behind for what is drawn after it.
    const auto resetState = [&](const std::stop_token& untilReset) {
        if (base) base->resetState(untilReset);
    };
    resetState(end.get_token());
    if (base) base->setWorkload(work);
    const graphics::WorkOfThread workHere(work);
    const auto failure = common::failureOf([&] {
        target.SetAddParam("DPIX", dpiX);
        target.SetAddParam("DPIY", dpiY);
        target.SetWidth(size.width);
        target.SetHeight(size.height);
        if (target.Type() == IKwRenderer::painter) work.count(costOfPixels(size, dpiX, dpiY));
        if (tape) {
            graphics::PagePlayer::play(*tape, target, end.get_token());
        } else {
            common::requireSuccess(source->DrawPage(number, target, end.get_token()), *source,
                                   "the page can't be drawn");
        }
        if (base && base->ranOutOfMemory()) throw std::bad_alloc();
        if (stop.stop_requested()) throw Cancelled();
    });
    resetState({});
    if (!stop.stop_requested()) work.count(0);  // throws when that was too much, whatever it looked like to the source
    if (failure) throw *failure;
    hear(mostWork - work.remaining());
}

}  // namespace folioport::pages
