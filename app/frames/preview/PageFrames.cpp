/*
 * Makes white frames for pages and lends them to QImages without copying the pixels. When the last
 * copy of an image goes, its frame returns to a small store, where white looks first for one of
 * the same size in bytes.
 */
#include "app/frames/preview/PageFrames.h"

#include <algorithm>
#include <deque>
#include <mutex>

#include "platform/object/create.h"

namespace folioport::window {

struct PageFrames::Spare {
    static constexpr std::size_t most = 4;

    // An image may be dropped on another thread, and its frame comes back on that one.
    std::mutex mutex;
    std::deque<Frame> frames;

    Frame take(std::size_t bytes) {
        std::lock_guard lock(mutex);
        const auto found = std::ranges::find(frames, bytes, [](const Frame& frame) { return frame->Buffer().size(); });
        if (found == frames.end()) return {};
        const Frame frame = *found;
        frames.erase(found);
        return frame;
    }
    void keep(const Frame& frame) {
        std::lock_guard lock(mutex);
        frames.push_back(frame);
        // The oldest goes first, so sizes no longer asked for die out.
        if (frames.size() > most) frames.pop_front();
    }
};

// Shared with every image handed out, as an image may outlive this object and still has to return
// its frame.
PageFrames::PageFrames() : spare_(std::make_shared<Spare>()) {}

PageFrames::Frame PageFrames::white(QSize size) {
    const int bytes = 4 * size.width() * size.height();
    Frame frame = spare_->take(bytes);
    if (!frame) frame = create<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    if (!frame) return {};
    frame->SetColorSpace(IKwUncompressedVideoFrame::bgra);
    frame->SetWidth(size.width());
    frame->SetHeight(size.height());
    frame->SetStride(0, 4 * size.width());
    if (frame->SetDataSize(bytes) != S_OK) return {};
    // A reused frame still holds its old page. 255 in all four bytes is opaque white.
    std::ranges::fill(frame->Buffer(), 255);
    return frame;
}

QImage PageFrames::pictureOf(const Frame& frame) {
    struct Kept {
        std::shared_ptr<Spare> spare;
        Frame frame;
    };
    const auto giveBack = [](void* pointer) {
        const std::unique_ptr<Kept> kept(static_cast<Kept*>(pointer));
        kept->spare->keep(kept->frame);
    };
    return QImage(frame->Buffer().data(), frame->Width(), frame->Height(), frame->Stride(0), QImage::Format_RGB32,
                  giveBack, new Kept{spare_, frame});
}

}  // namespace folioport::window
