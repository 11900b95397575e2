#include "platform/memory/RoomForPixels.h"

#include <condition_variable>
#include <mutex>

#include "platform/object/Failure.h"

namespace folioport {
namespace {

constexpr std::int64_t mostPixelsAtOnce = 100'000'000;

std::mutex mutexOfRoom;
std::condition_variable_any pageIsGone;
std::int64_t pixelsInMemory[] = {0, 0};  // for each use

}  // namespace

RoomForPixels::RoomForPixels(std::int64_t pixels, const std::stop_token& stop, Use use) : pixels_(pixels), use_(use) {
    std::unique_lock lock(mutexOfRoom);
    const auto fits = [&] { return pixelsInMemory[use] == 0 || pixelsInMemory[use] + pixels <= mostPixelsAtOnce; };
    if (!pageIsGone.wait(lock, stop, fits)) throw Cancelled();
    pixelsInMemory[use] += pixels;
}

RoomForPixels::~RoomForPixels() {
    {
        const std::lock_guard lock(mutexOfRoom);
        pixelsInMemory[use_] -= pixels_;
    }
    pageIsGone.notify_all();
}

}  // namespace folioport
