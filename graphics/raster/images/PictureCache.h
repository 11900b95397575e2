#pragma once

#include <list>
#include <memory>
#include <mutex>

#include "graphics/drawing/Workload.h"
#include "graphics/drawing/geometry.h"
#include "graphics/pictures/decodePicture.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::graphics {

/// Decodes `file` pictures, and shrinks very fine masks, to about the size that they are painted at, and keeps the last
/// results for their next use. It keeps no picture alive that it was given. Any thread may use it.
class PictureCache {
public:
    static constexpr std::size_t capacity = 64 << 20;  // bytes
    static constexpr std::size_t mostPictures = 256;

    /// Each page has a painter of its own, but a picture may come on every page.
    static PictureCache& ofProcess();

    /// The pixels of a picture, for painting under a matrix from the unit square to pixels; most pictures are
    /// that already. Throws Failure when it can't be decoded, and Cancelled after a stop request.
    std::shared_ptr<const Picture> pixelsOf(const std::shared_ptr<const Picture>& picture, const Matrix& matrix,
                                            const std::stop_token& stop = {}, const Workload& work = {});

private:
    struct Entry {
        std::weak_ptr<const Picture> source;
        WantedSize wanted;
        WantedSize wantedOfMask;
        std::shared_ptr<const Picture> pixels;
    };

    std::shared_ptr<const Picture> find(const std::shared_ptr<const Picture>& source, WantedSize wanted,
                                        WantedSize wantedOfMask);
    void keep(Entry newest);

    std::mutex mutex_;
    std::list<Entry> entries_;  // the last used first
};

}  // namespace folioport::graphics
