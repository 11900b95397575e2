#include "components/pdfreader/content/DrawingContext.h"

namespace folioport::pdfreader {

DrawingContext::DrawingContext(std::shared_ptr<Shared> shared)
    : shared_(std::move(shared)), images_(shared_->imageUsage) {
    ++shared_->contexts;
    beginPage();
}

void DrawingContext::beginPage(int number, double fineness) {
    constexpr std::size_t capacityOfAll = 192 << 20;
    fineness_ = fineness;
    // Other threads may draw pages that are as heavy.
    work_.restart(shared_->mostWorkOfPage, "page " + std::to_string(number) + " is too complex",
                  [shared = shared_, number, fineness](double work) { shared->addWork(number, work / fineness); });
    const auto bytes = [this] {
        return colors().bytes() + fonts().bytes() + patterns().bytes() + type3Glyphs().bytes() + contents().bytes();
    };
    if (!caches_ || bytes() > capacityOfAll / shared_->contexts) caches_ = std::make_unique<Caches>(*shared_, work_);
}

void DrawingContext::endPage(int number) {
    shared_->addWork(number, (shared_->mostWorkOfPage - work_.remaining()) / fineness_);
}

void DrawingContext::Shared::addWork(int page, double work) { workOfPages.add(page, work, allowance); }

}  // namespace folioport::pdfreader
