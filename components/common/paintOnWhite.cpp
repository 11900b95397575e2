#include "components/common/paintOnWhite.h"

#include "components/common/createOrFail.h"
#include "components/common/makeWhite.h"
#include "components/common/requireSuccess.h"
#include "interfaces/IKwDocumentPainter.h"

namespace folioport::common {

Ref<IKwUncompressedVideoFrame> paintOnWhite(IKwDocumentRenderer& pages, std::int32_t page, const Canvas& canvas,
                                            const std::stop_token& stop) {
    const auto frame = createOrFail<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    makeWhite(*frame, canvas.width, canvas.height);
    const auto painter = createOrFail<IKwDocumentPainter>("CKwDocumentPainter");
    requireSuccess(painter->SetTarget(frame, 0, 0, canvas.width, canvas.height), *painter, "it can't be painted");
    painter->NewPage();
    requireSuccess(pages.DrawPage(page, *painter, canvas.resolution.x, canvas.resolution.y, stop), pages,
                   "it can't be drawn");
    return frame;
}

}  // namespace folioport::common
