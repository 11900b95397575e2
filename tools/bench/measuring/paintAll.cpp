/*
 * Paints every recorded page in turn into a single frame, with a new painter for each, so the
 * frame's memory is allocated once.
 */
#include "tools/bench/measuring/paintAll.h"

#include "interfaces/IKwDocumentPainter.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/samples/samplePages.h"

namespace folioport::tools {

Ref<IKwUncompressedVideoFrame> paintAll(const Ref<IKwDocumentRenderer>& pages, int dpi) {
    // Rounds to the nearest pixel: 210 mm at 96 dpi are 793.7 and become 794.
    const auto pixels = [dpi](double length) {
        return static_cast<std::int32_t>(std::lround(length / graphics::millimetresPerInch * dpi));
    };
    const std::int32_t width = pixels(samplePageSize.x), height = pixels(samplePageSize.y);
    const auto frame = required<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    frame->SetWidth(width);
    frame->SetHeight(height);
    frame->SetDataSize(4 * width * height);
    for (std::int32_t page = 0; page < pages->PagesCount(); ++page) {
        // Makes all four bytes of each pixel 255, opaque white, which also wipes out the page
        // before.
        std::ranges::fill(frame->Buffer(), 255);
        const auto painter = required<IKwDocumentPainter>("CKwDocumentPainter");
        requireDone(painter->SetTarget(frame, 0, 0, width, height), painter);
        requireDone(pages->DrawPage(page, *painter, dpi, dpi), pages);
    }
    return frame;
}

}  // namespace folioport::tools
