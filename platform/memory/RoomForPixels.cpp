#include "platform/memory/RoomForPixels.h"

#include <condition_variable>
#include <mutex>

#include "platform/object/Failure.h"

namespace folioport {
namespace {

constexpr std::int64_t mostPixelsAtOnce = 100'000'000;

std::mutex mutexOfRoom;
std::condition_variable_any pageIsGone;
std::int64_t pixelsInMemory = 0;

}  // namespace

RoomForPixels::RoomForPixels(std::int64_t pixels, const std::stop_token& stop) : pixels_(pixels) {
    std::unique_lock lock(mutexOfRoom);
    const auto fits = [&] { return pixelsInMemory == 0 || pixelsInMemory + pixels <= mostPixelsAtOnce; };
    if (!pageIsGone.wait(lock, stop, fits)) throw Cancelled();
    pixelsInMemory += pixels;
}

RoomForPixels::~RoomForPixels() {
    {
        const std::lock_guard lock(mutexOfRoom);
        pixelsInMemory -= pixels_;
    }
    pageIsGone.notify_all();
}

}  // namespace folioport
