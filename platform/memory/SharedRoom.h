#pragma once

#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <stop_token>

namespace folioport {

/// Room that the threads of a process share. Those that would take too much together wait for each other; one alone
/// never waits.
class SharedRoom {
public:
    explicit SharedRoom(std::int64_t size) : size_(size) {}

    /// A part of the room, as long as it lives.
    class Part {
    public:
        /// Throws Cancelled after a stop request.
        Part(SharedRoom& room, std::int64_t size, const std::stop_token& stop);
        Part(const Part&) = delete;
        Part& operator=(const Part&) = delete;
        ~Part();

    private:
        SharedRoom& room_;
        const std::int64_t size_;
    };

private:
    const std::int64_t size_;
    std::mutex mutex_;
    std::condition_variable_any partIsGone_;
    std::int64_t taken_ = 0;
};

}  // namespace folioport
