#include "platform/memory/SharedRoom.h"

#include "platform/object/Failure.h"

namespace folioport {

SharedRoom::Part::Part(SharedRoom& room, std::int64_t size, const std::stop_token& stop) : room_(room), size_(size) {
    std::unique_lock lock(room.mutex_);
    const auto fits = [&] { return room.taken_ == 0 || room.taken_ + size <= room.size_; };
    if (!room.partIsGone_.wait(lock, stop, fits)) throw Cancelled();
    room.taken_ += size;
}

SharedRoom::Part::~Part() {
    {
        const std::lock_guard lock(room_.mutex_);
        room_.taken_ -= size_;
    }
    room_.partIsGone_.notify_all();
}

}  // namespace folioport
