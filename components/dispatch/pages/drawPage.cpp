#include "components/dispatch/pages/drawPage.h"

#include <algorithm>

#include "components/common/createOrFail.h"
#include "components/common/paintOnWhite.h"
#include "components/common/requireSuccess.h"
#include "graphics/drawing/geometry.h"
#include "interfaces/IKwDocumentPainter.h"

namespace folioport::dispatch {

using graphics::millimetresPerInch;

namespace {

constexpr std::int64_t mostPixels = 100'000'000;

struct Pixels {
    std::int64_t width, height;
};

Pixels pixelsFor(const PageSize& size, const PageBox& box) {
    constexpr double longest = 1e9;
    const auto pixels = [&](double length) {
        return static_cast<std::int64_t>(std::min(length / millimetresPerInch * graphics::usualDpi, longest));
    };
    const Pixels own{pixels(size.width), pixels(size.height)};
    if (box.width <= 0 || box.height <= 0) return own;
    if (!box.keepsProportions || own.width == 0 || own.height == 0) return {box.width, box.height};
    if (box.height * own.width > box.width * own.height) return {box.width, box.width * own.height / own.width};
    return {box.height * own.width / own.height, box.height};
}

}  // namespace

PageSize sizeOfPage(const IKwDocumentRenderer& pages, std::int32_t page) {
    PageSize size;
    common::requireSuccess(pages.GetPageSize(page, size), pages, "the page has no size");
    if (!(size.width > 0 && size.height > 0)) throw Failure(errorFileFormat, "the page has no size");
    return size;
}

Ref<IKwUncompressedVideoFrame> readPage(IKwDocumentRenderer& pages, std::int32_t page, const PageBox& box,
                                        const std::stop_token& stop) {
    if (stop.stop_requested()) throw Cancelled();
    const PageSize size = sizeOfPage(pages, page);
    const Pixels pixels = pixelsFor(size, box);
    if (pixels.width * pixels.height > mostPixels) throw Failure(errorFileFormat, "the page is too large");
    const auto width = static_cast<std::int32_t>(std::max<std::int64_t>(pixels.width, 1));
    const auto height = static_cast<std::int32_t>(std::max<std::int64_t>(pixels.height, 1));
    const graphics::Resolution resolution{width * millimetresPerInch / size.width,
                                          height * millimetresPerInch / size.height};
    return common::paintOnWhite(pages, page, {width, height, resolution}, stop);
}

void drawPage(IKwDocumentRenderer& pages, std::int32_t page, const Ref<IKwUncompressedVideoFrame>& frame,
              const std::stop_token& stop) {
    if (stop.stop_requested()) throw Cancelled();
    if (!frame) throw Failure(E_INVALIDARG, "there is no frame to draw in");
    const PageSize size = sizeOfPage(pages, page);
    const auto painter = common::createOrFail<IKwDocumentPainter>("CKwDocumentPainter");
    common::requireSuccess(painter->SetTarget(frame, 0, 0, frame->Width(), frame->Height()), *painter,
                           "the frame can't be drawn in");
    painter->NewPage();
    common::requireSuccess(pages.DrawPage(page, *painter, frame->Width() * millimetresPerInch / size.width,
                                          frame->Height() * millimetresPerInch / size.height, stop),
                           pages, "the page can't be drawn");
}

}  // namespace folioport::dispatch
