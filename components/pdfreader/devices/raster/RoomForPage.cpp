#include "components/pdfreader/devices/raster/RoomForPage.h"

#include <condition_variable>
#include <mutex>

#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

constexpr std::int64_t mostPixelsAtOnce = 100'000'000;

std::mutex mutexOfRoom;
std::condition_variable_any pageIsGone;
std::int64_t pixelsInMemory = 0;

}  // namespace

RoomForPage::RoomForPage(std::int64_t pixels, const std::stop_token& stop) : pixels_(pixels) {
    std::unique_lock lock(mutexOfRoom);
    const auto fits = [&] { return pixelsInMemory == 0 || pixelsInMemory + pixels <= mostPixelsAtOnce; };
    if (!pageIsGone.wait(lock, stop, fits)) throw Cancelled();
    pixelsInMemory += pixels;
}

RoomForPage::~RoomForPage() {
    {
        const std::lock_guard lock(mutexOfRoom);
        pixelsInMemory -= pixels_;
    }
    pageIsGone.notify_all();
}

}  // namespace folioport::pdfreader
