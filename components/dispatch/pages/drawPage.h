#pragma once

#include <cstdint>
#include <stop_token>

#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwUncompressedVideoFrame.h"

namespace folioport::dispatch {

/// The pixels that a page is wanted in; without a width and a height it gets its true size at 96 dpi.
struct PageBox {
    std::int32_t width;
    std::int32_t height;
    bool keepsProportions;
};

/// All of these throw Failure or Cancelled, also for a page that there isn't.
PageSize sizeOfPage(const IKwDocumentRenderer& pages, std::int32_t page);
/// A new frame with the page on white.
Ref<IKwUncompressedVideoFrame> readPage(IKwDocumentRenderer& pages, std::int32_t page, const PageBox& box,
                                        const std::stop_token& stop);
/// Stretches the page over the frame.
void drawPage(IKwDocumentRenderer& pages, std::int32_t page, const Ref<IKwUncompressedVideoFrame>& frame,
              const std::stop_token& stop);

}  // namespace folioport::dispatch
