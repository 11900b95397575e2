#include "components/common/paintOnWhite.h"

#include "components/common/createOrFail.h"
#include "components/common/makeWhite.h"
#include "components/common/requireSuccess.h"
#include "interfaces/IKwDocumentPainter.h"

namespace folioport::common {

Ref<IKwUncompressedVideoFrame> paintOnWhite(std::int32_t width, std::int32_t height,
                                            const std::function<void(IKwRenderer&)>& draw, bool keepsAlpha) {
    const auto frame = createOrFail<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    makeWhite(*frame, width, height);
    const auto painter = createOrFail<IKwDocumentPainter>("CKwDocumentPainter");
    requireSuccess(painter->SetTarget(frame, 0, 0, width, height, keepsAlpha), *painter, "it can't be painted");
    painter->NewPage();
    draw(*painter);
    return frame;
}

Ref<IKwUncompressedVideoFrame> paintOnWhite(IKwDocumentRenderer& pages, std::int32_t page, const PageRaster& raster,
                                            const std::stop_token& stop) {
    const auto draw = [&](IKwRenderer& painter) {
        requireSuccess(pages.DrawPage(page, painter, raster.resolution.x, raster.resolution.y, stop), pages,
                       "it can't be drawn");
    };
    return paintOnWhite(raster.width, raster.height, draw, raster.keepsAlpha);
}

}  // namespace folioport::common
