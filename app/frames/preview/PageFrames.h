#pragma once

#include <QImage>
#include <memory>

#include "interfaces/IKwUncompressedVideoFrame.h"
#include "platform/object/Ref.h"

namespace folioport::window {

/// White frames to draw pages on. Those of pictures that are gone serve the next pages: given back, their memory would
/// fill with small things, and fresh memory costs more than drawing a page. Any thread may use it.
class PageFrames {
public:
    using Frame = Ref<IKwUncompressedVideoFrame>;

    PageFrames();

    /// Empty without the memory for it.
    Frame white(QSize size);
    /// The frame's own pixels, without a copy. The frame comes back when the last copy of the picture goes, which may
    /// be after the end of this object.
    QImage pictureOf(const Frame& frame);

private:
    struct Spare;

    const std::shared_ptr<Spare> spare_;
};

}  // namespace folioport::window
