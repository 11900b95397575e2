#include "components/pdfreader/content/DrawingContext.h"

namespace folioport::pdfreader {

DrawingContext::DrawingContext(std::shared_ptr<Shared> shared)
    : shared_(std::move(shared)), images_(shared_->imageUsage), caches_(std::make_unique<Caches>(*shared_)) {
    ++shared_->contexts;
}

void DrawingContext::trim() {
    constexpr std::size_t capacityOfAll = 192 << 20;
    const std::size_t bytes =
        colors().bytes() + fonts().bytes() + patterns().bytes() + type3Glyphs().bytes() + contents().bytes();
    if (bytes > capacityOfAll / shared_->contexts) caches_ = std::make_unique<Caches>(*shared_);
}

}  // namespace folioport::pdfreader
