#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <stop_token>

#include "graphics/drawing/recording/Tape.h"
#include "interfaces/IKwDocumentRenderer.h"

namespace folioport::pages {

/// A page that needs nobody else to be drawn.
struct DrawablePage {
    PageSize size;
    std::shared_ptr<const graphics::Tape> tape;  // either of these two draws it
    Ref<IKwOfficePages> source;
    std::int32_t number = 0;  // in the source

    /// As IKwDocumentRenderer::DrawPage(). `hear` is told the work so far, as by a graphics::Workload, and may throw to
    /// end it; not for a source that counts its own. Throws Failure or Cancelled.
    void draw(
        IKwRenderer& target, double dpiX, double dpiY, const std::stop_token& stop,
        const std::function<void(double work)>& hear = [](double) {}) const;
};

}  // namespace folioport::pages
